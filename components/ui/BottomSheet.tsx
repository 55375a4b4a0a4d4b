import type { ReactNode } from 'react';
import { Animated, KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';
import { FormScroll } from './FormScroll';
import { PanelHeader } from './PanelHeader';
import { TapArea } from './TapArea';
import { Text } from './Text';
import { useIsKeyboardOpen } from './useIsKeyboardOpen';
import { useModalVisibility } from './useModalVisibility';
import { useSheetDrag } from './useSheetDrag';

interface Props {
  visible: boolean;
  /** Called for the back button, a drag on the handle, the close button, and a tap above the sheet. */
  onClose: () => void;
  /** Shown at the top, next to a close button. Both stay in place while the rest scrolls. */
  title?: string;
  /** In front of the title. */
  sign?: ReactNode;
  /** Cuts off a longer title. */
  titleLines?: number;
  subtitle?: string;
  /** What screen readers call a sheet without a title. */
  spoken?: string;
  /** What screen readers say for the close button. */
  closeLabel?: string;
  /** Something is being sent: the sheet can't be closed, and its form can't be changed. */
  isBusy?: boolean;
  /** A tap above the sheet doesn't close it. For questions that need an answer, and forms with some text. */
  staysOpenOnOutsideTap?: boolean;
  /** Leaves the screen above the sheet bright, with more room. For a sheet that is about that screen. */
  leavesScreenBright?: boolean;
  /** How much of the screen's height the sheet may cover. */
  maxHeight?: `${number}%`;
  /** The children are one list, which scrolls by itself. */
  isList?: boolean;
  /** Stays in place below the part that scrolls. */
  footer?: ReactNode;
  /** Mounted when the sheet opens, unmounted when it closes. */
  children: ReactNode;
}

/** A sheet that slides up over the dimmed screen. Its content scrolls if it is too tall. */
export function BottomSheet(props: Props) {
  const isOpen = useModalVisibility(props.visible);
  const close = () => !props.isBusy && props.onClose();
  return (
    <Modal
      transparent
      statusBarTranslucent
      aria-label={props.title ?? props.spoken}
      visible={isOpen}
      animationType="fade"
      onRequestClose={close}
    >
      {/* Browsers focus the first focusable element. Without this one, a button would get a focus ring. */}
      <KeyboardAvoidingView
        behavior="padding"
        tabIndex={-1}
        style={[styles.screen, !props.leavesScreenBright && styles.dimmed]}
      >
        {/* Screen readers don't need this: they can use the back button or the close button. */}
        <TapArea aria-hidden style={styles.above} onPress={props.staysOpenOnOutsideTap ? null : close} />
        <Sheet {...props} onClose={close} />
      </KeyboardAvoidingView>
    </Modal>
  );
}

function Sheet(props: Props) {
  const { title, closeLabel, subtitle, isBusy, isList, footer, onClose, children } = props;
  // A percentage counts the height above the keyboard. On a small phone, the sheet needs nearly all of that.
  const isKeyboardOpen = useIsKeyboardOpen();
  const maxHeight = isKeyboardOpen ? '92%' : (props.maxHeight ?? (props.leavesScreenBright ? '62%' : '88%'));
  const { bottom } = useSafeAreaInsets();
  const { offset, panHandlers } = useSheetDrag({ onDismiss: onClose, canDismiss: !isBusy });
  const foot = { paddingBottom: bottom + 20 };
  return (
    <Animated.View style={[styles.sheet, { maxHeight, transform: [{ translateY: offset }] }]}>
      <View {...panHandlers} style={styles.strip}>
        <View style={styles.handle} />
        {title !== undefined && (
          <View style={styles.head}>
            <PanelHeader
              sign={props.sign}
              title={title}
              titleLines={props.titleLines}
              closeLabel={closeLabel}
              onClose={onClose}
              isLocked={isBusy}
            >
              {subtitle && <Text look="note">{subtitle}</Text>}
            </PanelHeader>
          </View>
        )}
      </View>
      {isList ? (
        <View style={[styles.list, !footer && { paddingBottom: bottom }]}>{children}</View>
      ) : (
        <FormScroll
          isLocked={isBusy}
          style={styles.scroll}
          contentContainerStyle={[styles.content, !footer && foot]}
        >
          {children}
        </FormScroll>
      )}
      {footer && <View style={[styles.footer, foot]}>{footer}</View>}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'flex-end', outlineStyle: 'solid', outlineWidth: 0 },
  dimmed: { backgroundColor: colours.dim },
  above: { flex: 1 },
  sheet: {
    alignSelf: 'center',
    width: '100%',
    // On tablets and in browsers, longer lines would be hard to read.
    maxWidth: 640,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    borderWidth: 1,
    borderBottomWidth: 0,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_CARD,
  },
  strip: { paddingBottom: 8 },
  handle: {
    alignSelf: 'center',
    width: 44,
    height: 5,
    marginTop: 10,
    borderRadius: 3,
    backgroundColor: colours.faint,
  },
  head: { paddingTop: 8, paddingHorizontal: 16 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  list: { flexShrink: 1 },
  content: { gap: 16, paddingHorizontal: 16, paddingTop: 6, paddingBottom: 12 },
  footer: { gap: 10, paddingHorizontal: 16, paddingTop: 12 },
});
