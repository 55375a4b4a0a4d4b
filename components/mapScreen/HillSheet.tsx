import Check from 'lucide-react-native/icons/check';
import ExternalLink from 'lucide-react-native/icons/external-link';
import RouteIcon from 'lucide-react-native/icons/route';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { Button } from '@/components/ui/Button';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { IconTile } from '@/components/ui/IconTile';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import {
  classificationLabelColor,
  hillListsOf,
  orderFellClassificationLabels,
} from '@/lib/hills/classifications';
import type { FellDetail } from '@/lib/hills/fellDetail';
import { loadFell } from '@/lib/hills/hillPage';
import { isFellSummited } from '@/lib/hills/summitKeys';
import { readSheetHill } from '@/lib/mapScreen/hillSheet';
import { closeOverlay, type ShownHill } from '@/lib/mapScreen/mapScreen';
import { mapHillFilter, markSummit } from '@/lib/mapScreen/summitProgress';
import { readSavedHill } from '@/lib/offline/savedHill';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { extractFellWaypointMeta } from '@/lib/routes/waypoints';
import { roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useIsOnline } from '@/lib/ui/useIsOnline';
import { useLoad } from '@/lib/ui/useLoad';
import { navigation } from '@/platform/navigation';
import { MapSheetHeader } from './MapSheetHeader';
import { SheetBody } from './SheetBody';

const FEET_PER_METRE = 3.28084;
const GREEN = '#34d399';

/** The hill's lists. Once the details are loaded, this includes lists that the map data doesn't have. */
const listsOf = (hill: ShownHill, detail?: FellDetail) =>
  orderFellClassificationLabels([...hillListsOf(hill), ...(detail?.classifications ?? [])]);

export function HillSheet({ hill }: { hill: ShownHill }) {
  const slug = typeof hill.slug === 'string' ? hill.slug : '';
  const { summitedFellKeys, progress } = useStore(mapHillFilter);
  const isOnline = useIsOnline();
  const { value: detail, isLoading } = useLoad(
    `hill ${slug}`,
    (signal) => loadFell(slug, signal, readSheetHill),
    {
      saved: () => readSavedHill(slug),
      retries: 'always',
    },
  );
  const colour = classificationLabelColor(hillListsOf(hill)[0]);
  const isSummited = detail?.isBagged || isFellSummited(hill, summitedFellKeys);
  const metres = Number(hill.metres);
  // A waypoint gets the position on the hill's page or, until that has loaded, the one on the map.
  const place = detail?.lat && detail.lng ? { lat: detail.lat, lng: detail.lng } : null;
  return (
    <>
      <MapSheetHeader
        icon={<IconTile Icon={CairnIcon} colour={colour} size={48} />}
        eyebrow="FELL DETAILS"
        colour={colour}
        title={hill.name}
        closeLabel="Close fell details"
        badge={isSummited && <Summited />}
      >
        {metres > 0 && (
          <Text style={styles.height}>
            {roundHalfUp(metres)}m <Text style={styles.feet}>{roundHalfUp(metres * FEET_PER_METRE)}ft</Text>
          </Text>
        )}
      </MapSheetHeader>
      <SheetBody>
        <View style={styles.lists}>
          {listsOf(hill, detail).map((list) => (
            <ClassificationPill
              key={list}
              size="sm"
              fell={{ name: list }}
              color={classificationLabelColor(list)}
            />
          ))}
        </View>
        <Actions hill={{ ...hill, ...place }} slug={slug} />
        {progress && slug !== '' && <SummitButton hill={hill} slug={slug} isSummited={isSummited} />}
        {detail && <About texts={detail.trivia} />}
        {isLoading && isOnline && <Spinner label="Loading hill details" />}
        {detail && <Facts detail={detail} isTump={Boolean(hill.tumpOnly)} />}
      </SheetBody>
    </>
  );
}

const Summited = () => (
  <View style={styles.summited}>
    <Check size={12} color={GREEN} strokeWidth={3} />
    <Text style={styles.summitedText}>Summited</Text>
  </View>
);

function Actions({ hill, slug }: { hill: ShownHill; slug: string }) {
  const count = useStore(plannerState, ({ waypoints }) => waypoints.length);
  const { name, lat, lng } = hill;
  function addFellSheetWaypoint() {
    if (!routePlanner.appendRouteWaypoint({ ...extractFellWaypointMeta(hill), name, lat, lng, isFell: true }))
      return;
    routePlanner.setPlanning(true);
    closeOverlay();
  }
  return (
    <View style={styles.actions}>
      <Button
        size="small"
        Icon={RouteIcon}
        label={count === 0 ? 'Start route here' : 'Add to route'}
        spoken={count === 0 ? `Start a route at ${name}` : `Add ${name} as waypoint ${count + 1}`}
        style={styles.action}
        onPress={addFellSheetWaypoint}
      />
      {!hill.tumpOnly && (
        <Button
          kind="outline"
          size="small"
          Icon={ExternalLink}
          label="View Full Page"
          style={styles.action}
          onPress={() => {
            closeOverlay();
            if (slug) navigation.push(`/fell/${encodeURIComponent(slug)}`);
          }}
        />
      )}
    </View>
  );
}

function SummitButton({ hill, slug, isSummited }: { hill: ShownHill; slug: string; isSummited: boolean }) {
  const mark = useAction(() => markSummit(slug), {
    question: {
      title: `Summit ${hill.name}?`,
      message: 'Mark it as climbed in your Summit Log?',
      yes: 'Mark as climbed',
    },
    failure: {
      title: 'Could not update summit',
      message: 'Please check your connection and try again.',
      overridesErrorMessage: true,
    },
  });
  return (
    <Button
      kind="outline"
      colour={GREEN}
      Icon={Check}
      label={isSummited ? 'Climbed' : 'Mark as Climbed'}
      spoken={isSummited ? 'Already climbed' : `Mark ${hill.name} as climbed`}
      disabled={isSummited}
      isBusy={mark.isBusy}
      onPress={mark.run}
    />
  );
}

function About({ texts }: { texts: string[] }) {
  const told = texts.map((text) => text.trim()).filter(Boolean);
  if (told.length === 0) return null;
  return (
    <View style={styles.about}>
      <Text style={styles.aboutTitle}>ABOUT THIS FELL</Text>
      {told.map((text, at) => (
        <Text key={text} style={[styles.aboutText, at > 0 && styles.ruled]}>
          “{text}”
        </Text>
      ))}
    </View>
  );
}

function Facts({ detail, isTump }: { detail: FellDetail; isTump: boolean }) {
  const facts: [string, string | number | null][] = [
    ...(isTump
      ? []
      : [
          ['Prominence', detail.prominence && `${roundHalfUp(detail.prominence)}m`] as [
            string,
            string | null,
          ],
        ]),
    ['Parent Range', detail.parentRange],
    ...(isTump ? [] : [['Nearest Town', detail.nearestTown] as [string, string | null]]),
    ['Grid Ref', detail.gridRef],
  ];
  const known = facts.filter(([, value]) => value && value !== 'Data coming soon');
  if (known.length === 0) return null;
  return (
    <View style={styles.facts}>
      {known.map(([label, value], at) => (
        <View key={label} style={[styles.fact, at > 0 && styles.ruled]}>
          <Text look="quiet">{label}</Text>
          <Text style={styles.factValue}>{value}</Text>
        </View>
      ))}
    </View>
  );
}

const BOX = { borderRadius: 16, backgroundColor: 'rgba(255,255,255,0.04)' };

const styles = StyleSheet.create({
  height: { color: '#38bdf8', fontSize: 16, fontWeight: '700' },
  feet: { color: colours.muted, fontSize: 14, fontWeight: '500' },
  summited: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 999,
    backgroundColor: 'rgba(52,211,153,0.14)',
  },
  summitedText: { color: GREEN, fontSize: 12, fontWeight: '700' },
  lists: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  actions: { flexDirection: 'row', gap: 10 },
  // Keeps the buttons side by side with one-line labels, even on the smallest phones.
  action: { flex: 1, paddingHorizontal: 8 },
  about: { ...BOX, gap: 10, padding: 14 },
  aboutTitle: { color: '#fbbf24', fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  aboutText: { color: colours.soft, fontSize: 14, lineHeight: 21, fontStyle: 'italic' },
  ruled: { borderTopWidth: 1, borderTopColor: 'rgba(255,255,255,0.06)', paddingTop: 10 },
  facts: { ...BOX, gap: 10, padding: 14 },
  fact: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  factValue: { flexShrink: 1, color: colours.text, fontSize: 14, fontWeight: '600', textAlign: 'right' },
});
