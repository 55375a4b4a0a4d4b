import MapIcon from 'lucide-react-native/icons/map';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { ClassificationIcon } from '@/components/hills/ClassificationIcon';
import { Text } from '@/components/ui/Text';
import { Tutorial, TutorialModal } from '@/components/ui/Tutorial';
import { classificationLabelColor } from '@/lib/hills/classifications';
import { closeOverlay, pressGuard } from '@/lib/mapScreen/mapScreen';
import { colours } from '@/lib/ui/theme';
import { HELP_LISTS, HELP_PAGES, type MapHelpFeature, type MapHelpPage } from './mapHelpPages';

function close() {
  pressGuard.armSheetTouchGuard();
  closeOverlay();
}

/** The map's guide, a page at a time. */
export const MapHelpModal = () => (
  <TutorialModal label="Map Help" visible onClose={close}>
    <Tutorial
      title="Map Help"
      Icon={MapIcon}
      pages={HELP_PAGES}
      renderDetails={Features}
      closeLabels={['Close map help', 'Close help', 'Done']}
      onClose={close}
    />
  </TutorialModal>
);

const Features = ({ features }: MapHelpPage) => (
  <>
    <View style={styles.box}>
      <Text style={styles.boxTitle}>WHAT TO KNOW</Text>
      {features ? (
        features.map((feature) => <FeatureRow key={feature.label} {...feature} />)
      ) : (
        <ClassificationRows />
      )}
    </View>
    <Text style={[styles.quiet, styles.centred]}>Swipe left or right to move through help</Text>
  </>
);

const FeatureRow = ({ Icon, signs, label, colour, description }: MapHelpFeature) => (
  <View style={styles.row}>
    <View style={[styles.icon, { borderColor: `${colour}55`, backgroundColor: `${colour}14` }]}>
      {signs ? (
        signs.map(([Sign, signColour]) => <Sign key={signColour} size={14} color={signColour} />)
      ) : (
        <Icon size={18} color={colour} />
      )}
    </View>
    <View style={styles.texts}>
      <Text look="item">{label}</Text>
      <Text style={styles.quiet}>{description}</Text>
    </View>
  </View>
);

function ClassificationRows() {
  // With a larger font, the names don't fit beside their descriptions.
  const isLarge = useWindowDimensions().fontScale > 1;
  return HELP_LISTS.map(([key, label, description]) => {
    const colour = classificationLabelColor(key);
    return (
      <View key={key} style={[styles.list, { borderColor: `${colour}42` }]}>
        <ClassificationIcon classification={key} size={34} />
        <View style={[styles.listTexts, isLarge && styles.stacked]}>
          <Text style={[styles.listName, { color: colour }]}>{label}</Text>
          <Text style={[styles.quiet, !isLarge && styles.texts]}>{description}</Text>
        </View>
      </View>
    );
  });
}

const styles = StyleSheet.create({
  box: { gap: 8, marginTop: 6, padding: 14, borderRadius: 18, backgroundColor: 'rgba(255,255,255,0.04)' },
  boxTitle: { color: colours.muted, fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  row: { flexDirection: 'row', gap: 12, paddingVertical: 4 },
  icon: {
    flexDirection: 'row',
    width: 38,
    height: 38,
    borderRadius: 12,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
  quiet: { color: colours.muted, fontSize: 13, lineHeight: 19 },
  centred: { textAlign: 'center' },
  list: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: 13,
    borderWidth: 1,
  },
  listTexts: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  stacked: { flexDirection: 'column', alignItems: 'flex-start', gap: 0 },
  listName: { minWidth: 78, fontSize: 14, fontWeight: '700' },
});
