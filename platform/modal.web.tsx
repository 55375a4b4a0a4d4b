import { type ModalProps, Modal as PlainModal } from 'react-native';
import { VirtualizedListContextResetter } from 'react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext';

/**
 * A window may be opened from a list row. In a browser, a list inside the window would then treat the outer
 * list as its scroll container. The resetter prevents that.
 */
export const Modal = ({ children, ...props }: ModalProps) => (
  <PlainModal {...props}>
    <VirtualizedListContextResetter>{children}</VirtualizedListContextResetter>
  </PlainModal>
);
