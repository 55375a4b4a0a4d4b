import { type ModalProps, Modal as PlainModal } from 'react-native';
import { VirtualizedListContextResetter } from 'react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext';

/** As on the phone, a list inside doesn't take the list below, whose row has opened the window, for its own frame. */
export const Modal = ({ children, ...props }: ModalProps) => (
  <PlainModal {...props}>
    <VirtualizedListContextResetter>{children}</VirtualizedListContextResetter>
  </PlainModal>
);
