import Droplets from 'lucide-react-native/icons/droplets';
import ExternalLink from 'lucide-react-native/icons/external-link';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { IconTile } from '@/components/ui/IconTile';
import { StatTile } from '@/components/ui/StatTile';
import { Text } from '@/components/ui/Text';
import { webApi } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { normaliseSafeWikipediaUrl } from '@/lib/api/links';
import { algaePage, type Lake, type LakeArticle, readLakeArticle, shortenSummary } from '@/lib/maps/lakes';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { MapSheetHeader } from './MapSheetHeader';
import { SheetBody } from './SheetBody';

async function loadArticle(title: string | null, signal: AbortSignal): Promise<LakeArticle | null> {
  if (!title) return null;
  const address = webApi(`/map/lakes/wikipedia?title=${encodeURIComponent(title)}`);
  return readLakeArticle(
    await apiJson(address, { signal, timeoutMs: 10_000, redirectOnUnauthorized: false }),
  );
}

const open = (address: string, name: string) =>
  links
    .open(address)
    .catch(() => dialog.tell(`Could not open ${name}`, 'Please try again when you have a connection.'));

export function LakeSheet({ lake }: { lake: Lake }) {
  const { wikipedia, kind, nationalPark, designation } = lake;
  const colour = lake.isReservoir ? '#94a3b8' : '#38bdf8';
  const { value: article, isLoading } = useLoad(`lake ${wikipedia}`, (signal) =>
    loadArticle(wikipedia, signal),
  );
  const page = normaliseSafeWikipediaUrl(article?.url);
  return (
    <>
      <MapSheetHeader
        icon={<IconTile Icon={Droplets} colour={colour} size={46} />}
        title={lake.name}
        closeLabel="Close lake details"
      >
        <View style={styles.line}>
          <Text style={[styles.kind, { color: colour }]}>{kind}</Text>
          {nationalPark && <Text look="quiet">{nationalPark}</Text>}
          {designation && <Text style={styles.designation}>{designation.toUpperCase()}</Text>}
        </View>
      </MapSheetHeader>
      <SheetBody>
        <View style={styles.tiles}>
          <StatTile color={colour} label="Max Depth" value={lake.depth ? `${lake.depth}m` : '—'} />
          <StatTile color={colour} label="Area" value={lake.area ? `${lake.area} km²` : '—'} />
          <StatTile color={colour} label="Type" value={kind} />
        </View>
        {lake.activities.length > 0 && (
          <View style={styles.line}>
            {lake.activities.map(({ label, isAllowed }) => (
              <Activity key={label} label={label} colour={isAllowed ? '#4ade80' : '#ef4444'} />
            ))}
          </View>
        )}
        {isLoading && wikipedia && <Text look="quiet">Loading info…</Text>}
        {article?.summary && (
          <Text style={[styles.summary, { backgroundColor: withOpacity(colour, 0.08) }]}>
            {shortenSummary(article.summary)}
          </Text>
        )}
        <View style={styles.buttons}>
          <Button
            kind="outline"
            size="small"
            colour="#f59e0b"
            Icon={TriangleAlert}
            label="Algae Alerts"
            style={styles.button}
            onPress={() => void open(algaePage(lake), 'algae alerts')}
          />
          {page && (
            <Button
              kind="outline"
              size="small"
              colour={colour}
              Icon={ExternalLink}
              label="Wikipedia"
              style={styles.button}
              onPress={() => void open(page, 'Wikipedia')}
            />
          )}
        </View>
      </SheetBody>
    </>
  );
}

const Activity = ({ label, colour }: { label: string; colour: string }) => (
  <Text style={[styles.activity, { color: colour, backgroundColor: withOpacity(colour, 0.12) }]}>
    {label}
  </Text>
);

const styles = StyleSheet.create({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  kind: { fontSize: 14, fontWeight: '700' },
  designation: {
    overflow: 'hidden',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: 8,
    backgroundColor: 'rgba(245,158,11,0.14)',
    color: '#f59e0b',
    fontSize: 11,
    fontWeight: '700',
  },
  tiles: { flexDirection: 'row', gap: 8 },
  activity: {
    overflow: 'hidden',
    paddingHorizontal: 11,
    paddingVertical: 6,
    borderRadius: 999,
    fontSize: 13,
    fontWeight: '600',
  },
  summary: {
    overflow: 'hidden',
    padding: 14,
    borderRadius: 14,
    color: colours.soft,
    fontSize: 14,
    lineHeight: 21,
  },
  buttons: { flexDirection: 'row', gap: 10 },
  button: { flex: 1 },
});
