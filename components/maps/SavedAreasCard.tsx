import Trash2 from 'lucide-react-native/icons/trash-2';
import type { RefObject } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { distanceM } from '@/lib/maps/geo';
import type { MapContent } from '@/lib/maps/mapCache';
import { offlineMapUserError } from '@/lib/offline/downloadErrors';
import type { OfflineMapPack } from '@/lib/offline/mapPack';
import { downloadOfflineHills, type OfflineHillPackSummary } from '@/lib/offline/offlineHills';
import { removeSavedArea, saveArea } from '@/lib/offline/savedAreas';
import { formatBytes } from '@/lib/ui/format';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import type { MapHandle } from '@/platform/mapView.types';
import { MapCard } from './MapCard';
import { MapText } from './MapText';

const LARGEST_SIDE_M = 45_000;

interface Props {
  map: RefObject<MapHandle | null>;
  data: MapContent;
  styleId: string;
  areas: OfflineMapPack[];
  hillPages: OfflineHillPackSummary[];
  onClose: () => void;
}

function freeLabel(areas: OfflineMapPack[]): string {
  let number = 1;
  while (areas.some(({ label }) => label === `Custom map area ${number}`)) number++;
  return `Custom map area ${number}`;
}

export function SavedAreasCard({ map, data, styleId, areas, hillPages, onClose }: Props) {
  const save = useAction(
    async () => {
      const { bounds } = await map.current!.region();
      const [west, south, east, north] = bounds;
      const corner = { lat: south, lng: west };
      const widthM = distanceM(corner, { lat: south, lng: east });
      const heightM = distanceM(corner, { lat: north, lng: west });
      if (Math.max(widthM, heightM) > LARGEST_SIDE_M) {
        const message = 'Custom downloads are limited to a 45 km square. Zoom in, then try again.';
        return dialog.tell('Save this area', message);
      }
      await saveArea({ label: freeLabel(areas), bounds, styleId }, data);
    },
    {
      failure: {
        title: 'Save this area',
        message: 'This offline download could not start. Check your connection and try again.',
      },
    },
  );
  return (
    <MapCard title="Maps without signal" onClose={onClose}>
      <ScrollView style={styles.list} contentContainerStyle={styles.rows}>
        {areas.length === 0 && (
          <MapText style={styles.detail}>
            Save the map and the hill pages of the area that you see now, before your route takes you out of
            signal.
          </MapText>
        )}
        {areas.map((area) => (
          <AreaRow
            key={area.name}
            area={area}
            hillPages={hillPages.find(({ name }) => name === area.name)}
            catalogue={data.fells}
          />
        ))}
      </ScrollView>
      <Button label="Save this area" isBusy={save.isBusy} onPress={save.run} />
    </MapCard>
  );
}

function progressOf({ complete, error, statusMessage, percentage, sizeBytes }: OfflineMapPack): string {
  if (complete) return `Map ready without signal · ${formatBytes(sizeBytes)}`;
  if (error) return offlineMapUserError(error);
  return statusMessage ?? `Saving the map · ${percentage}% · ${formatBytes(sizeBytes)}`;
}

function hillPagesOf({ saved, total, status, message }: OfflineHillPackSummary): string {
  const count = `${saved} of ${total} hill pages`;
  return status === 'paused' && message ? `${count} · ${message}` : count;
}

interface RowProps {
  area: OfflineMapPack;
  /** Missing when their download couldn't begin, for one because another area's was running. */
  hillPages: OfflineHillPackSummary | undefined;
  catalogue: MapContent['fells'];
}

function AreaRow({ area, hillPages, catalogue }: RowProps) {
  const { name, label, bounds } = area;
  const removal = useAction(
    async () => {
      const answer = await dialog.ask(`Remove ${label}?`, 'Its map and hill pages leave this phone.', [
        { answer: 'keep', text: 'Cancel', style: 'cancel' },
        { answer: 'remove', text: 'Remove', style: 'destructive' },
      ]);
      if (answer === 'remove') await removeSavedArea(name);
    },
    { failure: { title: 'Could not remove the area', message: 'Please try again.' } },
  );
  const saving = useAction(
    async () => {
      if (bounds) await downloadOfflineHills({ name, bounds, catalogue, photos: false });
    },
    {
      failure: {
        title: 'Hill pages',
        message: 'Hill pages could not be saved. Check your connection and free storage, then resume.',
      },
    },
  );
  const canSaveHillPages = hillPages ? hillPages.status === 'paused' : area.complete;
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <MapText style={styles.name}>{label}</MapText>
        <MapText style={styles.detail}>{progressOf(area)}</MapText>
        {hillPages && <MapText style={styles.detail}>{hillPagesOf(hillPages)}</MapText>}
        {canSaveHillPages && (
          <Pressable accessibilityRole="button" onPress={saving.run} style={styles.savePages}>
            <MapText style={styles.savePagesText}>
              {hillPages ? 'Resume hill pages' : 'Save hill pages'}
            </MapText>
          </Pressable>
        )}
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`Remove ${label}`}
        disabled={removal.isBusy}
        onPress={removal.run}
        style={styles.remove}
      >
        <Trash2 size={20} color="#f87171" />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 0 },
  rows: { gap: 8 },
  row: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
  name: { color: '#f1f5f9', fontSize: 15, fontWeight: '600' },
  detail: { color: '#94a3b8', fontSize: 13, lineHeight: 19 },
  savePages: { minHeight: 44, justifyContent: 'center' },
  savePagesText: { color: '#86a67b', fontSize: 14, fontWeight: '600' },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
