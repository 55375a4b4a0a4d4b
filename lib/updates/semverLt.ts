const numbers = (version: string) => version.split('.').map((part) => Number.parseInt(part, 10) || 0);

/** Whether the first version is below the second. Only major, minor and patch count. */
export function semverLt(a: string, b: string): boolean {
  const [left, right] = [numbers(a), numbers(b)];
  for (const place of [0, 1, 2]) {
    const difference = (left[place] ?? 0) - (right[place] ?? 0);
    if (difference !== 0) return difference < 0;
  }
  return false;
}
