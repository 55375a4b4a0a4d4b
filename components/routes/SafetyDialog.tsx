import Check from 'lucide-react-native/icons/check';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { PanelHeader } from '@/components/ui/PanelHeader';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { CentredDialog } from './CentredDialog';

const RED = '#ef4444';

interface Props {
  visible: boolean;
  title: string;
  subtitle: string;
  /** The text of the checkbox that the user must tick. */
  checkboxLabel: string;
  /** The label of the button that goes ahead. */
  confirmLabel: string;
  onConfirm: () => void;
  onClose: () => void;
  children: ReactNode;
}

/** A warning that the user must accept before the action runs. */
export function SafetyDialog({ visible, onClose, ...props }: Props) {
  return (
    <CentredDialog label={props.title} visible={visible} onClose={onClose} border={withOpacity(RED, 0.5)}>
      {visible && <Warning {...props} onClose={onClose} />}
    </CentredDialog>
  );
}

function Warning({
  title,
  subtitle,
  checkboxLabel,
  confirmLabel,
  onConfirm,
  onClose,
  children,
}: Omit<Props, 'visible'>) {
  const [isAgreed, setAgreed] = useState(false);
  return (
    <>
      <PanelHeader icon={<IconTile Icon={TriangleAlert} colour={RED} size={46} />} title={title}>
        <Text style={styles.subtitle}>{subtitle}</Text>
      </PanelHeader>
      {children}
      <Press
        role="checkbox"
        aria-checked={isAgreed}
        aria-label={checkboxLabel}
        onPress={() => setAgreed(!isAgreed)}
        style={styles.checkboxLabel}
      >
        <View style={[styles.box, isAgreed && styles.ticked]}>
          {isAgreed && <Check size={16} color={colours.white} strokeWidth={3} />}
        </View>
        <Text style={styles.promiseText}>{checkboxLabel}</Text>
      </Press>
      <View style={styles.buttons}>
        <Button kind="outline" label="Cancel" onPress={onClose} style={styles.button} />
        <Button
          colour={RED}
          label={confirmLabel}
          disabled={!isAgreed}
          onPress={() => {
            onClose();
            onConfirm();
          }}
          style={styles.button}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  subtitle: { color: colours.error, fontSize: 13, fontWeight: '600' },
  checkboxLabel: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 12,
    borderRadius: 14,
    backgroundColor: withOpacity(RED, 0.08),
  },
  box: {
    width: 24,
    height: 24,
    borderRadius: 7,
    borderWidth: 2,
    borderColor: RED,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ticked: { backgroundColor: RED },
  promiseText: { flex: 1, color: colours.text, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1, paddingHorizontal: 8 },
});
