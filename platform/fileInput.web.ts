interface Choice {
  /** File types to offer, such as "image/*". All files by default. */
  accept?: string;
  several?: boolean;
  /** Opens the camera, if the device has one. */
  fromCamera?: boolean;
}

/** The inputs whose dialog is open. Chromium removes one without a reference from memory, and its answer gets lost. */
const openInputs = new Set<HTMLInputElement>();

/** Opens the browser's file dialog. Resolves to an empty list if the user cancels. */
export const chooseFiles = ({ accept = '', several = false, fromCamera = false }: Choice) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    input.multiple = several;
    if (fromCamera) input.setAttribute('capture', 'environment');
    const finish = (chosen: Iterable<File>) => {
      openInputs.delete(input);
      resolve([...chosen]);
    };
    input.addEventListener('change', () => finish(input.files ?? []));
    input.addEventListener('cancel', () => finish([]));
    openInputs.add(input);
    input.click();
  });
