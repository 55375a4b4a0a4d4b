import type { DialogButton, Dialogs } from './dialog.types';
import { createTapCheck } from './doubleTap';

const COLOURS = { default: '#a7c39c', cancel: '#94a3b8', destructive: '#f87171' } as const;

/** The browser's own modal dialog: it keeps the focus inside and closes on Escape. */
function open<Answer extends string>(
  title: string,
  message: string | undefined,
  buttons: readonly DialogButton<Answer>[],
): Promise<Answer | null> {
  return new Promise((resolve) => {
    const box = document.createElement('dialog');
    box.setAttribute('role', 'alertdialog');
    box.setAttribute('aria-label', title);
    box.style.cssText =
      'margin:auto;width:min(340px,calc(100vw - 48px));box-sizing:border-box;padding:22px 20px 12px;border:1px solid rgba(255,255,255,.1);border-radius:16px;background:#1c1c1c;box-shadow:0 0 0 100vmax rgba(0,0,0,.6);color:#f1f5f9;font:400 15px/1.5 Outfit_400Regular,sans-serif;overflow-wrap:break-word';
    const heading = document.createElement('h2');
    heading.textContent = title;
    heading.style.cssText = 'margin:0 0 6px;font:700 18px/1.3 Outfit_700Bold,sans-serif';
    box.append(heading);
    if (message) {
      const text = document.createElement('p');
      text.textContent = message;
      text.style.cssText = 'margin:0;color:#cbd5e1;white-space:pre-line';
      box.append(text);
    }
    const row = document.createElement('div');
    row.style.cssText = 'display:flex;flex-wrap:wrap;justify-content:flex-end;gap:4px;margin-top:14px';
    // The answer doesn't wait for the `close` event, which comes up to a frame later. Until then, the app would
    // ignore the Back button, as it does while the question is open.
    const finish = (answer: Answer | null) => {
      box.close();
      box.remove();
      resolve(answer);
    };
    const isMeant = createTapCheck();
    for (const button of buttons) {
      const control = document.createElement('button');
      control.type = 'button';
      control.textContent = button.text;
      control.style.cssText = `min-height:44px;padding:0 14px;border:0;border-radius:10px;background:none;cursor:pointer;font:700 15px Outfit_700Bold,sans-serif;color:${COLOURS[button.style ?? 'default']}`;
      control.addEventListener('click', (event) => isMeant(event, control) && finish(button.answer));
      row.append(control);
    }
    box.append(row);
    // Escape closes the dialog without an answer.
    box.addEventListener('close', () => finish(null));
    // A window below would also close, since it waits until the key is let go.
    box.addEventListener('keydown', ({ key }) => {
      if (key !== 'Escape') return;
      document.addEventListener('keyup', (event) => event.stopPropagation(), { capture: true, once: true });
    });
    document.body.append(box);
    box.showModal();
  });
}

export const dialog = {
  tell: async (title, message, button = 'OK') =>
    void (await open(title, message, [{ answer: 'ok', text: button }])),
  ask: open,
} satisfies Dialogs;
