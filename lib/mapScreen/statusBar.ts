/** Whether the map screen is open. It sets the status bar itself, to suit the map behind it. */
export const mapOwnsStatusBar = (path: string): boolean =>
  ['/map', '/(tabs)/map'].includes(path.replace(/[?#].*$/s, '').replace(/\/+$/, ''));

/** Light text on satellite pictures and other dark backgrounds, otherwise dark text. */
export const mapStatusBarStyle = (styleId: string | null | undefined, isOverDark: boolean) =>
  isOverDark || styleId === 'satellite' ? 'light-content' : 'dark-content';
