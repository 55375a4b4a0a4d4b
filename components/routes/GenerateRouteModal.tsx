import Sparkles from 'lucide-react-native/icons/sparkles';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { MAP_UI_FONT_SCALE_LIMIT } from '@/components/maps/MapText';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { useScrollIntoView } from '@/components/ui/FormScroll';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import type { AutoRouteAlternative } from '@/lib/routes/generation';
import { canGenerate, routeGenerator } from '@/lib/routes/routeGenerator';
import { colours } from '@/lib/ui/theme';
import { useIsFocused } from '@/platform/screenFocus';
import { AlternativeCard } from './AlternativeCard';
import { GeneratorChoices } from './GeneratorChoices';
import { PointChoice } from './PointChoice';

interface Props {
  /** Called when the user closes the sheet. The map must ignore the rest of that touch. */
  onInteraction?: () => void;
}

/** Asks for the user's criteria and shows the routes that the service suggests. Stays mounted while it's closed. */
export function GenerateRouteModal({ onInteraction }: Props) {
  const isShown = useStore(routeGenerator.state, (generator) => generator.generateRouteModalVisible);
  // A modal covers every screen, so it must hide when a notification opens another one.
  const isInFront = useIsFocused();
  return (
    <FontScaleLimit value={MAP_UI_FONT_SCALE_LIMIT}>
      <BottomSheet
        leavesScreenBright
        visible={isShown && isInFront}
        sign={<Sparkles size={20} color={colours.leaf} />}
        title="Generate Route"
        subtitle="Choose the essentials. Scarrowden does the planning."
        closeLabel="Close route generator"
        onClose={() => {
          onInteraction?.();
          routeGenerator.close();
        }}
      >
        <Wishes />
      </BottomSheet>
    </FontScaleLimit>
  );
}

function Wishes() {
  const generator = useStore(routeGenerator.state);
  const { start, destination, error, notice, busy, alternatives, selectedAlternativeId } = generator;
  return (
    <>
      <View style={styles.intro}>
        <Text look="name">Tell us the essentials</Text>
        <Text look="note">
          Choose where you want to start, or choose your destination and Scarrowden will find suitable
          starting points.
        </Text>
      </View>
      <PointChoice kind="start" label="Start" point={start} />
      {start?.name.startsWith('Map point') && (
        <Text look="note">Manual start — this is not a verified car park or bus stop.</Text>
      )}
      <View style={styles.or}>
        <View style={styles.rule} />
        <Text style={styles.orText}>OR</Text>
        <View style={styles.rule} />
      </View>
      <PointChoice kind="destination" label="Destination" point={destination} />
      <GeneratorChoices />
      {error !== null && (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      )}
      {notice !== null && <Text style={styles.notice}>{notice}</Text>}
      <Button
        size="large"
        Icon={Sparkles}
        label={busy ? 'Finding the best routes…' : 'Generate routes'}
        isBusy={busy}
        disabled={!canGenerate(generator)}
        onPress={routeGenerator.generate}
      />
      <Text style={styles.promise}>Nothing is saved until you choose one.</Text>
      {alternatives.length > 0 && <Results alternatives={alternatives} selectedId={selectedAlternativeId} />}
    </>
  );
}

function Results({
  alternatives,
  selectedId,
}: {
  alternatives: AutoRouteAlternative[];
  selectedId: string | null;
}) {
  const part = useScrollIntoView(alternatives[0]?.id ?? '');
  return (
    <View ref={part} role="radiogroup" aria-label="Your route options" style={styles.results}>
      <Text role="heading" style={styles.heading}>
        YOUR ROUTE OPTIONS
      </Text>
      {alternatives.map((alternative, i) => (
        <AlternativeCard
          key={alternative.id}
          alternative={alternative}
          number={i + 1}
          isSelected={alternative.id === selectedId}
        />
      ))}
      <Text look="note">
        Generated routes are suggestions. Check access, weather and conditions before setting off.
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 3 },
  or: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rule: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: colours.faint },
  orText: { color: colours.muted, fontSize: 12, fontWeight: '800' },
  error: { color: colours.error, fontSize: 14, lineHeight: 20 },
  notice: { color: colours.warning, fontSize: 14, lineHeight: 20 },
  promise: { color: colours.muted, fontSize: 13, textAlign: 'center' },
  results: { gap: 12, paddingTop: 6 },
  heading: { color: colours.soft, fontSize: 13, fontWeight: '800', letterSpacing: 0.8 },
});
