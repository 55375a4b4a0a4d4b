import { type Dispatch, type SetStateAction, use, useCallback, useEffect, useState } from 'react';
import { type ModalProps, Modal as PlainModal } from 'react-native';
import { OpenModals } from './freezeWhenHidden';
import { useFocusEffect } from './screenFocus';

/** Mounted while the modal is open. Keeps the screen below from freezing, and counts the user's visits to it. */
function Watch({ setVisits }: { setVisits: Dispatch<SetStateAction<number>> }) {
  const count = use(OpenModals);
  useEffect(() => {
    count((open) => open + 1);
    return () => count((open) => open - 1);
  }, [count]);
  useFocusEffect(useCallback(() => setVisits((visits) => visits + 1), [setVisits]));
  return null;
}

/**
 * Android shows a modal above every screen, also when a notification has opened another tab. A frozen screen couldn't
 * close it, and the app would be stuck behind it.
 *
 * If the notification opens a page on top of the screen, Android takes the modal away with the screen. It comes back
 * with it only if one of the modal's properties changes. That is what `testID` is for.
 */
export function Modal({ children, ...props }: ModalProps) {
  const [visits, setVisits] = useState(0);
  return (
    <PlainModal {...props} testID={`visit-${visits}`}>
      <Watch setVisits={setVisits} />
      {children}
    </PlainModal>
  );
}
