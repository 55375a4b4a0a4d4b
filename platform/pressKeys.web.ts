const ROLES = ['radio', 'tab', 'switch', 'checkbox', 'option'];

/** The native parts' browser half presses only buttons with the Space key; everything else would scroll the page. */
export function pressWithSpace() {
  document.addEventListener('keydown', (event) => {
    const { target, key, repeat } = event;
    if (key !== ' ' || !(target instanceof HTMLElement) || !ROLES.includes(target.role ?? '')) return;
    event.preventDefault();
    if (!repeat) target.click();
  });
}
