const ROLES = ['radio', 'tab', 'switch', 'checkbox', 'option'];

/** In React Native Web, Space presses only buttons. On other controls, such as switches, it would scroll. */
export function enableSpaceKey() {
  document.addEventListener('keydown', (event) => {
    const { target, key, repeat } = event;
    if (key !== ' ' || !(target instanceof HTMLElement) || !ROLES.includes(target.role ?? '')) return;
    event.preventDefault();
    if (!repeat) target.click();
  });
}
