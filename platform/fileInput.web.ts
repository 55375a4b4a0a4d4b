interface Choice {
  /** What the browser offers, such as "image/*"; every file without it. */
  accept?: string;
  several?: boolean;
  /** Takes a new picture where the device has a camera. */
  fromCamera?: boolean;
}

/** The browser's own file dialog; nothing when the user cancels. */
export const chooseFiles = ({ accept = '', several = false, fromCamera = false }: Choice) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = several;
    if (fromCamera) input.setAttribute('capture', 'environment');
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.addEventListener('cancel', () => resolve([]));
    input.click();
  });
