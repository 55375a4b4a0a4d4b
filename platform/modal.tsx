import { use, useEffect } from 'react';
import { type ModalProps, Modal as PlainModal } from 'react-native';
import { OpenModals } from './freezeWhenHidden';

/** Keeps the screen below from freezing. Mounted while the modal is open. */
function PreventsFreezing() {
  const count = use(OpenModals);
  useEffect(() => {
    count((open) => open + 1);
    return () => count((open) => open - 1);
  }, [count]);
  return null;
}

/**
 * Android shows a modal above every screen, also when a notification has opened another one. A frozen screen
 * couldn't close it, and the app would be stuck behind it.
 */
export const Modal = ({ children, ...props }: ModalProps) => (
  <PlainModal {...props}>
    <PreventsFreezing />
    {children}
  </PlainModal>
);
