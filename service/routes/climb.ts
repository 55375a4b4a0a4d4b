/** Total ascent and descent of an elevation profile, in metres. */
export function climbOf(profile: number[]) {
  let [ascent, descent] = [0, 0];
  for (let i = 1; i < profile.length; i++) {
    const rise = profile[i]! - profile[i - 1]!;
    if (rise > 0) ascent += rise;
    else descent -= rise;
  }
  return { ascent: Math.round(ascent), descent: Math.round(descent) };
}
