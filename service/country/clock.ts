const clocks = new Intl.DateTimeFormat('sv-SE', {
  dateStyle: 'short',
  timeStyle: 'short',
  timeZone: 'Europe/London',
});

/** The local date and time in Britain and Ireland: "2026-05-09" and "08:30". */
export function clockAt(ms: number) {
  const [day, time] = clocks.format(ms).split(' ') as [string, string];
  return { day, time, hour: Number(time.slice(0, 2)) };
}
