import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import type { ImportState } from '@/lib/imports/importer';
import { type StravaActivity, sportEmoji } from '@/lib/imports/strava';
import { colours } from '@/lib/ui/theme';
import { StravaRowFrame } from './StravaRowFrame';

interface Props {
  activity: StravaActivity;
  state: ImportState | undefined;
  isSelected: boolean;
  /** False while the selected activities are being imported. */
  canImport: boolean;
  onToggle: () => void;
  onImport: () => void;
  /** Imports the activity in place of the one that the service has already. */
  onReplace: () => void;
}

/** A Strava activity with a button that imports it. */
export function StravaImportRow({ activity, state, isSelected, onToggle, ...props }: Props) {
  const isImported = activity.alreadyImported || state === 'done';
  return (
    <StravaRowFrame
      activity={activity}
      ascentSign="↑"
      isSelected={isSelected}
      isTicked={isSelected || isImported}
      colour={isImported ? colours.action : colours.strava}
      disabled={isImported || state !== undefined}
      onToggle={onToggle}
      icon={<Text style={styles.emoji}>{sportEmoji(activity)}</Text>}
      action={<Action activity={activity} state={state} {...props} />}
    />
  );
}

const WORDS = { done: ['Imported ✓', colours.good], error: ['Error', colours.error] } as const;

function Action({ activity, state, canImport, onImport, onReplace }: Omit<Props, 'isSelected' | 'onToggle'>) {
  const { name, alreadyImported } = activity;
  if (state === 'importing') {
    return (
      <View style={styles.state}>
        <Spinner isIcon colour={colours.strava} />
      </View>
    );
  }
  const isDuplicate = state === 'duplicate';
  if (!isDuplicate && (state || alreadyImported)) {
    const [word, colour] = state ? WORDS[state] : ['Imported ✓', colours.muted];
    return <Text style={[styles.state, styles.word, { color: colour }]}>{word}</Text>;
  }
  return (
    <Button
      kind="quiet"
      size="small"
      colour={isDuplicate ? colours.warning : colours.strava}
      label={isDuplicate ? 'Import anyway' : 'Import'}
      spoken={isDuplicate ? `Import ${name} anyway` : `Import ${name}`}
      disabled={!isDuplicate && !canImport}
      onPress={isDuplicate ? onReplace : onImport}
    />
  );
}

const styles = StyleSheet.create({
  emoji: { fontSize: 20 },
  // As large as the button, so that the texts beside it don't wrap differently during the import.
  state: { minWidth: 74, alignItems: 'center', paddingHorizontal: 14, paddingVertical: 12 },
  word: { fontSize: 14, fontWeight: '700' },
});
