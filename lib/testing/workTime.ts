/** How many milliseconds the processor spent on the work: a clock would count what else the machine does meanwhile. */
export function workTimeMs(work: () => void): number {
  const before = process.cpuUsage();
  work();
  const { user, system } = process.cpuUsage(before);
  return (user + system) / 1000;
}
