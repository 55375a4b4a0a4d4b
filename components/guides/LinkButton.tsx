import { StyleSheet } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { decodeEntities } from '@/lib/guides/markup';
import { colours } from '@/lib/ui/theme';
import { useGuideLink } from './guideLink';

/** A button in a guide that opens a link. */
export function LinkButton({ label, href }: { label: string; href?: string }) {
  const open = useGuideLink();
  return (
    <Press
      role="link"
      aria-label={label}
      onPress={() => open(href && decodeEntities(href))}
      style={styles.button}
    >
      <Text style={styles.label}>{label}</Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    alignSelf: 'flex-start',
    minHeight: 46,
    justifyContent: 'center',
    paddingHorizontal: 20,
    borderRadius: 23,
    borderWidth: 1.5,
    borderColor: colours.action,
    backgroundColor: 'rgba(93,122,82,0.14)',
  },
  label: { color: colours.leaf, fontSize: 15, fontWeight: '600' },
});
