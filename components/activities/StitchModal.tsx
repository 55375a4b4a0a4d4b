import Scissors from 'lucide-react-native/icons/scissors';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { LabelledValue } from '@/components/ui/LabelledValue';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { Press } from '@/components/ui/Press';
import { SearchField } from '@/components/ui/SearchField';
import { Text } from '@/components/ui/Text';
import {
  loadStitchCandidates,
  matches,
  type StitchCandidate,
  stitchActivities,
  stitchedTotals,
} from '@/lib/activities/stitching';
import { activityTypeLabel } from '@/lib/activityTypes';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { formatDate, formatDistance, formatDuration, joinFacts, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import { FlatList } from '@/platform/flatList';

interface Props {
  routeId: string;
  onClose: () => void;
  /** Called when the two activities are in the bin and a new, joined one has taken their place. */
  onSuccess?: () => void;
}

const NONE = '—';
const dateOf = ({ startTime, createdAt }: StitchCandidate) =>
  formatDate(startTime || createdAt, 'D MMM YYYY HH:mm') ?? 'Date unavailable';
const figuresOf = ({
  distance,
  ascent,
  duration,
}: Pick<StitchCandidate, 'distance' | 'ascent' | 'duration'>) => ({
  distance: distance ? formatDistance(distance, { m: null }) : NONE,
  ascent: ascent ? `${roundHalfUp(ascent)} m` : NONE,
  time: duration ? formatDuration(duration) : NONE,
});

/** Lets administrators join two recordings of one outing. Render it only while it is open. */
export function StitchModal({ routeId, onClose, onSuccess }: Props) {
  const load = useLoad(routeId, (signal) => loadStitchCandidates(routeId, signal));
  const [search, setSearch] = useState('');
  const [selected, setSelected] = useState<StitchCandidate | null>(null);
  const [keys] = useState(createIdempotencyKeys);
  const join = useAction(
    async (first: StitchCandidate, second: StitchCandidate) => {
      await stitchActivities(first, second, keys);
      onClose();
      onSuccess?.();
      void dialog.tell('Success', 'Activities stitched successfully.');
    },
    {
      question: {
        title: 'Stitch these activities?',
        message:
          'Their GPS tracks, stats, fells, and photos will be combined. The original recordings will be moved to the bin.',
        yes: 'Stitch activities',
      },
      failure: { title: 'Activities not stitched', message: 'Could not stitch these activities.' },
    },
  );
  return (
    <BottomSheet
      visible
      isList
      maxHeight="85%"
      sign={<Scissors size={20} color={colours.blue} />}
      title="Stitch Activity"
      subtitle={
        selected ? undefined : 'Select another completed activity with GPS data to combine with this one.'
      }
      closeLabel="Close activity stitching"
      isBusy={join.isBusy}
      onClose={onClose}
    >
      <LoadedPage
        isSheet
        load={load}
        loading="Finding candidates..."
        failure="Could not load activities to stitch."
        retrySpoken="Try loading activities again"
      >
        {({ active, candidates }) =>
          selected ? (
            <Preview
              pair={[active, selected]}
              isBusy={join.isBusy}
              onBack={() => setSelected(null)}
              onJoin={() => join.run(active, selected)}
            />
          ) : (
            <Candidates candidates={candidates} search={search} onSearch={setSearch} onSelect={setSelected} />
          )
        }
      </LoadedPage>
    </BottomSheet>
  );
}

interface CandidatesProps {
  candidates: StitchCandidate[];
  search: string;
  onSearch: (search: string) => void;
  onSelect: (candidate: StitchCandidate) => void;
}

function Candidates({ candidates, search, onSearch, onSelect }: CandidatesProps) {
  return (
    <>
      <View style={styles.search}>
        <SearchField
          label="Search activities to stitch"
          placeholder="Search by name or activity type..."
          clearLabel="Clear activity search"
          text={search}
          onChangeText={onSearch}
        />
      </View>
      <FlatList
        keyboardShouldPersistTaps="handled"
        data={candidates.filter((candidate) => matches(candidate, search))}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <Candidate candidate={item} onPress={() => onSelect(item)} />}
        ListEmptyComponent={
          <EmptyState
            Icon={Scissors}
            title={
              candidates.length > 0
                ? 'No activities match your search.'
                : 'No eligible candidates found for this user.'
            }
          />
        }
        contentContainerStyle={styles.list}
      />
    </>
  );
}

function Candidate({ candidate, onPress }: { candidate: StitchCandidate; onPress: () => void }) {
  const { name, activityType } = candidate;
  const { distance, ascent, time } = figuresOf(candidate);
  const type = activityType ? activityTypeLabel(activityType) : 'activity';
  return (
    <Press
      aria-label={[name, type, distance, ascent, time].join(', ')}
      accessibilityHint="Selects this activity for stitching"
      onPress={onPress}
      style={styles.candidate}
    >
      <Text numberOfLines={1} look="name">
        {name}
      </Text>
      <Text look="small">
        {activityType ? `${type} · ` : ''}
        {dateOf(candidate)}
      </Text>
      <Text style={styles.figures}>{joinFacts([distance, ascent, time])}</Text>
    </Press>
  );
}

interface PreviewProps {
  pair: [StitchCandidate, StitchCandidate];
  isBusy: boolean;
  onBack: () => void;
  onJoin: () => void;
}

function Preview({ pair, isBusy, onBack, onJoin }: PreviewProps) {
  const whole = stitchedTotals(...pair);
  const { distance, ascent, time } = figuresOf(whole);
  const start = formatDate(whole.start, 'D MMM YYYY HH:mm');
  return (
    <View style={styles.preview}>
      <Text role="heading" look="small">
        MERGE PREVIEW
      </Text>
      <View style={styles.candidate}>
        <Text numberOfLines={2} look="name">
          {pair.map(({ name }) => name).join(' & ')}
        </Text>
        <View style={styles.row}>
          <LabelledValue label="Combined Dist" value={distance} colour={colours.mint} />
          <LabelledValue label="Combined Elev" value={ascent} colour={colours.lime} />
          <LabelledValue label="Combined Time" value={time} colour={colours.sky} />
        </View>
        {start && <Text look="small">Starts: {start} (earlier activity)</Text>}
      </View>
      <Text look="small">
        This will combine the GPS tracks, distance, duration, fells, and photos. The original recordings will
        be soft-deleted.
      </Text>
      <Button label="Stitch Now" spoken="Stitch these activities" isBusy={isBusy} onPress={onJoin} />
      <Button
        kind="quiet"
        label="Select Different"
        spoken="Select a different activity"
        disabled={isBusy}
        onPress={onBack}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: 16, paddingBottom: 10 },
  list: { gap: 8, paddingHorizontal: 16, paddingBottom: 16 },
  candidate: { gap: 4, padding: 14, borderRadius: 14, backgroundColor: CHARCOAL_ELEVATED },
  figures: { color: colours.soft, fontSize: 14, fontWeight: '600' },
  preview: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
  row: { flexDirection: 'row' },
});
