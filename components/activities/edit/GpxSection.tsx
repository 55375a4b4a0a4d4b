import Download from 'lucide-react-native/icons/download';
import RouteIcon from 'lucide-react-native/icons/route';
import Upload from 'lucide-react-native/icons/upload';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Notice } from '@/components/ui/Notice';
import { Text } from '@/components/ui/Text';
import type { ActivityEditor } from '@/lib/activities/activityEditor';
import { attachGpx, pickGpx } from '@/lib/activities/gpxAttach';
import { downloadActivityGpx } from '@/lib/activities/gpxDownload';
import { apiErrorMessage } from '@/lib/api/client';
import { confirm } from '@/lib/confirm';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

const TRY_AGAIN = 'Please try again.';

const askToReplace = () =>
  confirm({
    title: 'Replace the route?',
    message: 'This will replace the activity’s current track. Download that first if you want to keep it.',
    yes: 'Replace GPX',
    isDestructive: true,
  });

export function GpxSection({ editor }: { editor: ActivityEditor }) {
  const hasGpx = useStore(editor.store, (state) => state.hasGpx);
  const [result, setResult] = useState<{ text: string; hasFailed?: true } | null>(null);
  const replaceGpx = useAction(
    async () => {
      const file = await pickGpx();
      if (!file) return;
      if (hasGpx && !(await askToReplace())) return deleteTemporaryCacheFile(file.uri);
      setResult(null);
      const { summary, ...figures } = await attachGpx(editor.id, file).catch((error: unknown) => {
        setResult({ text: apiErrorMessage(error, TRY_AGAIN), hasFailed: true });
        throw error;
      });
      await editor.setTrack(figures);
      setResult({ text: `GPX uploaded ✔ ${summary}` });
      void dialog.tell('GPX Updated', `Route data updated.\n${summary} ascent`);
    },
    { failure: { title: 'GPX not uploaded', message: TRY_AGAIN } },
  );
  const downloadGpx = useAction(() => downloadActivityGpx(editor.id, editor.store.getState().saved.name), {
    failure: { title: 'GPX not downloaded', message: TRY_AGAIN },
  });
  return (
    <Card title="GPS Data">
      {hasGpx ? (
        <Notice
          Icon={RouteIcon}
          title="GPX file attached"
          text="Download your GPS data or replace it below."
        />
      ) : (
        <Text look="note">
          No GPS data attached. Upload a GPX file to add route trace, elevation, and splits.
        </Text>
      )}
      {hasGpx && (
        <Button
          kind="outline"
          Icon={Download}
          label="Download"
          spoken="Download GPX"
          isBusy={downloadGpx.isBusy}
          onPress={downloadGpx.run}
        />
      )}
      <Button
        kind="outline"
        Icon={Upload}
        label={replaceGpx.isBusy ? 'Uploading…' : hasGpx ? 'Replace GPX' : 'Upload GPX'}
        isBusy={replaceGpx.isBusy}
        onPress={replaceGpx.run}
      />
      {result && (
        <Text role="status" style={[styles.result, result.hasFailed && { color: colours.error }]}>
          {result.text}
        </Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  result: { color: colours.good, fontSize: 14, fontWeight: '600' },
});
