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
    description: 'New: walks are recorded by GPS, also with the screen off, and survive a closed app.',
  },
  {
    version: '1.0.0.2',
    date: '2026-12-31',
    description: 'New: the map shows every hill, and areas can be saved for use without signal.',
  },
  {
    version: '1.0.0.3',
    date: '2027-01-01',
    description: 'New: settings, guides and mountain weather.',
  },
];
