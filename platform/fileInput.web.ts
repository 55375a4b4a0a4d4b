interface Choice {
  /** File types to offer, such as "image/*". All files by default. */
  accept?: string;
  several?: boolean;
  /** Opens the camera, if the device has one. */
  fromCamera?: boolean;
}

/** Opens the browser's file dialog. Resolves to an empty list if the user cancels. */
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
