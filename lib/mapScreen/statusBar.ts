/** Whether the map screen is in front: it draws the status bar itself, to suit the map under it. */
export const mapOwnsStatusBar = (path: string): boolean =>
  ['/map', '/(tabs)/map'].includes(path.replace(/[?#].*$/s, '').replace(/\/+$/, ''));

/** Light text over satellite pictures and wherever something dark lies behind the bar, else dark text. */
export const mapStatusBarStyle = (styleId: string | null | undefined, isOverDark: boolean) =>
  isOverDark || styleId === 'satellite' ? 'light-content' : 'dark-content';
