export interface ChangelogEntry {
  /** The fourth number counts the builds. */
  version: string;
  /** Year, month and day. */
  date: string;
  description: string;
}

/** Every version of the app's code, the newest last. */
export const CHANGELOG: ChangelogEntry[] = [
  {
    version: '1.0.0.1',
    date: '2026-12-30',
    description: 'New: record walks by GPS, even with the screen off. Your route is safe if the app closes.',
  },
  {
    version: '1.0.0.2',
    date: '2026-12-31',
    description: 'New: find every hill on the map, and save areas to use without signal.',
  },
  {
    version: '1.0.0.3',
    date: '2027-01-01',
    description: 'New: settings, guides and mountain weather.',
  },
];
