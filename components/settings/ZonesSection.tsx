import Plus from 'lucide-react-native/icons/plus';
import Shield from 'lucide-react-native/icons/shield';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconButton } from '@/components/ui/IconButton';
import { IconTile } from '@/components/ui/IconTile';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { Rows } from '@/components/ui/Rows';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { normalisePrivacyZones, type PrivacyZone } from '@/lib/maps/mapConfig';
import { fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { AddZoneSheet } from './AddZoneSheet';
import { SectionPage } from './SectionPage';

const MAX_ZONES = 5;

export function ZonesSection() {
  const { value, error, isLoading, reload, change } = useLoad(
    'privacy zones',
    async (signal) =>
      normalisePrivacyZones(
        asObject(await fetchJsonAsUser('/account/privacy-zones', { signal })).zones,
      ).slice(0, MAX_ZONES),
    { retries: 'never' },
  );
  const [isAdding, setAdding] = useState(false);
  const zones = value ?? [];
  return (
    <SectionPage>
      <Text look="reading">
        Define circular zones around your home, work or other sensitive locations. Any part of a public route
        inside a zone is automatically hidden from others.
      </Text>
      {isLoading ? (
        <Spinner />
      ) : error ? (
        <LoadFailureState
          compact
          message={apiErrorMessage(error, 'Your privacy zones could not be loaded.')}
          onRetry={reload}
        />
      ) : zones.length === 0 ? (
        <EmptyState Icon={Shield} title="No privacy zones yet" />
      ) : (
        <Rows>
          {zones.map((zone) => (
            <ZoneRow
              key={zone.id}
              zone={zone}
              onDeleted={() => change((before) => before.filter(({ id }) => id !== zone.id))}
            />
          ))}
        </Rows>
      )}
      {!error && zones.length < MAX_ZONES && (
        <Button
          Icon={Plus}
          label="Add Privacy Zone"
          spoken="Add privacy zone"
          onPress={() => setAdding(true)}
        />
      )}
      <AddZoneSheet
        visible={isAdding}
        onClose={() => setAdding(false)}
        onAdded={(zone) => {
          setAdding(false);
          change((before) => [...before, zone].slice(0, MAX_ZONES));
        }}
      />
    </SectionPage>
  );
}

function ZoneRow({ zone, onDeleted }: { zone: PrivacyZone; onDeleted: () => void }) {
  const { id, label, radiusMetres } = zone;
  const deleteZone = useAction(
    async () => {
      await requestAsUser(`/account/privacy-zones/${id}`, { method: 'DELETE' });
      onDeleted();
    },
    {
      question: {
        title: 'Remove Zone',
        message: 'Delete this privacy zone?',
        yes: 'Delete',
        isDestructive: true,
      },
      failure: { title: 'Error', message: 'Failed to delete zone.' },
    },
  );
  return (
    <View style={styles.row}>
      <IconTile Icon={Shield} colour={colours.leaf} size={40} />
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        <Text look="quiet">{radiusMetres}m protected area · exact location hidden</Text>
      </View>
      <IconButton
        Icon={Trash2}
        label={`Delete ${label} privacy zone`}
        colour={colours.error}
        isBusy={deleteZone.isBusy}
        onPress={deleteZone.run}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  texts: { flex: 1, gap: 2 },
  label: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
