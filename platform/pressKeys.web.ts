const CONTROLS = ['radio', 'tab', 'switch', 'checkbox', 'option'];
const PRESSED_BY: Record<string, string[]> = { ' ': CONTROLS, Enter: [...CONTROLS, 'link'] };

/** In React Native Web, Space and Enter press only buttons. This lets them press other controls, too. */
export function enablePressKeys() {
  const press = (event: KeyboardEvent) => {
    const { target, key, repeat } = event;
    if (!(target instanceof HTMLElement) || !PRESSED_BY[key]?.includes(target.role ?? '')) return;
    event.preventDefault();
    // Otherwise React Native Web would report a second press for Enter, with an event that the app can't read.
    event.stopPropagation();
    if (!repeat) target.click();
  };
  document.addEventListener('keydown', press, true);
}
