import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';
import { useStore } from 'zustand';
import { useGoBack } from '@/components/navigation/useGoBack';
import { IconButton } from '@/components/ui/IconButton';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { LoadFailureState } from '@/components/ui/LoadFailureState';
import { PageHeader } from '@/components/ui/PageHeader';
import { FontScaleLimit } from '@/components/ui/Text';
import { apiErrorMessage } from '@/lib/api/client';
import { activityAdded, activityEdits } from '@/lib/changes/activityEdits';
import { fileUploads } from '@/lib/imports/fileUploads';
import { loadActivityLibrary } from '@/lib/imports/library';
import { stravaSync } from '@/lib/imports/stravaSync';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { AddActivitySheet } from './AddActivitySheet';
import { LibraryList } from './LibraryList';
import { StravaImportModal } from './StravaImportModal';

const FAILURE = {
  title: 'Activities unavailable',
  message: 'Your activities could not be loaded.',
  retryLabel: 'Try Again',
  retrySpoken: 'Try loading activities again',
};

/** The user's activities, planned routes and deleted activities, with a button to add more. */
export function GpxLibraryScreen() {
  const goBack = useGoBack();
  const load = useLoad('library', loadActivityLibrary, {
    outdatedBy: [activityAdded, activityEdits.removed],
    reloadOnFocus: () => true,
    retries: 'always',
  });
  const [isAdding, setAdding] = useState(false);
  const isUploading = useStore(fileUploads, ({ isRunning }) => isRunning);
  const { isRunning: isSyncing, queue } = useStore(stravaSync.store);
  return (
    <FontScaleLimit value={1.5}>
      <LoadedPage
        load={load}
        failureTitle={FAILURE.title}
        retryLabel={FAILURE.retryLabel}
        retrySpoken={FAILURE.retrySpoken}
        failure={FAILURE.message}
        header={
          <PageHeader
            title="My Activities"
            backLabel="Back"
            onBack={goBack}
            actions={
              <IconButton
                Icon={Plus}
                label="Add activity"
                colour={colours.leaf}
                isBusy={isUploading || isSyncing}
                onPress={() => setAdding(true)}
              />
            }
          />
        }
      >
        {(library) => (
          <LibraryList
            library={library}
            load={load}
            top={
              load.error !== undefined && (
                <LoadFailureState
                  compact
                  {...FAILURE}
                  message={apiErrorMessage(load.error, FAILURE.message)}
                  onRetry={load.reload}
                />
              )
            }
          />
        )}
      </LoadedPage>
      <AddActivitySheet isOpen={isAdding} onClose={() => setAdding(false)} />
      {queue.length > 0 && <StravaImportModal queue={queue} onComplete={stravaSync.clearQueue} />}
    </FontScaleLimit>
  );
}
