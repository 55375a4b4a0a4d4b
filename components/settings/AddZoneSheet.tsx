import LocateFixed from 'lucide-react-native/icons/locate-fixed';
import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { FormLock } from '@/components/ui/formLock';
import { TextField } from '@/components/ui/TextField';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import type { PrivacyZone } from '@/lib/maps/mapConfig';
import { addZone } from '@/lib/settings/addZone';
import { NEW_ZONE, readZone } from '@/lib/settings/forms';
import { findZoneCentre } from '@/lib/settings/zoneCentre';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { useSettingsForm } from './settingsForm';

interface Props {
  visible: boolean;
  onClose: () => void;
  onAdded: (zone: PrivacyZone) => void;
}

export function AddZoneSheet({ visible, onClose, onAdded }: Props) {
  const {
    drafts: { zone },
    draftZone: set,
  } = useSettingsForm();
  const [keys] = useState(createIdempotencyKeys);

  const fillZoneWithCurrentLocation = useAction(
    async () => {
      const centre = await findZoneCentre(zone.radius);
      if (centre) set({ lat: centre.latitude.toFixed(6), lng: centre.longitude.toFixed(6) });
    },
    {
      failure: {
        title: 'Could not get your location',
        message: 'Enter the coordinates manually or try again outside.',
      },
      skipsAlertOnceClosed: true,
    },
  );
  const adding = useAction(
    async () => {
      const { body, problem } = readZone(zone);
      if (problem) return dialog.tell(problem.title, problem.message);
      const added = await addZone(body, keys);
      set(NEW_ZONE);
      onAdded(added);
    },
    { failure: { title: 'Error', message: 'Failed to add zone.' } },
  );
  const isBusy = fillZoneWithCurrentLocation.isBusy || adding.isBusy;

  return (
    <BottomSheet
      visible={visible}
      title="Add Privacy Zone"
      closeLabel="Close add privacy zone"
      isBusy={isBusy}
      onClose={onClose}
      footer={
        <Button
          Icon={Plus}
          label={adding.isBusy ? 'Adding…' : 'Add Zone'}
          spoken="Add privacy zone"
          isBusy={adding.isBusy}
          disabled={isBusy}
          onPress={adding.run}
        />
      }
    >
      {/* The other fields stay editable while the phone looks for its position. */}
      <FormLock value={adding.isBusy}>
        <TextField
          label="Label"
          spoken="Privacy zone label"
          maxLength={32}
          value={zone.label}
          onChangeText={(label) => set({ label })}
        />
        <Button
          kind="outline"
          Icon={LocateFixed}
          label={fillZoneWithCurrentLocation.isBusy ? 'Finding your location…' : 'Use my current location'}
          spoken="Use my current location for this privacy zone"
          isBusy={fillZoneWithCurrentLocation.isBusy}
          disabled={isBusy}
          onPress={fillZoneWithCurrentLocation.run}
        />
        <TextField
          label="Latitude"
          spoken="Privacy zone latitude"
          placeholder="e.g. 54.5794"
          hasMinus
          maxLength={16}
          disabled={fillZoneWithCurrentLocation.isBusy}
          value={zone.lat}
          onChangeText={(lat) => set({ lat })}
        />
        <TextField
          label="Longitude"
          spoken="Privacy zone longitude"
          placeholder="e.g. -3.4091"
          hasMinus
          maxLength={16}
          disabled={fillZoneWithCurrentLocation.isBusy}
          value={zone.lng}
          onChangeText={(lng) => set({ lng })}
        />
        <TextField
          label="Radius"
          labelUnit="(metres, 50–500)"
          spoken="Privacy zone radius in metres"
          placeholder="200"
          inputMode="numeric"
          maxLength={3}
          value={zone.radius}
          onChangeText={(radius) => set({ radius })}
        />
      </FormLock>
    </BottomSheet>
  );
}
