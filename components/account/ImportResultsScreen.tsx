import { useLocalSearchParams } from 'expo-router';
import Unlink from 'lucide-react-native/icons/unlink';
import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { PageHeader } from '@/components/ui/PageHeader';
import { TopoBackground } from '@/components/ui/TopoBackground';
import { readImportLink } from '@/lib/imports/importResults';
import { navigation } from '@/platform/navigation';
import { ImportedActivities } from './ImportedActivities';
import { ImportHistory } from './ImportHistory';

const HISTORY = '/account/imports';

/** The activities of one import, or the list of all imports. */
export const ImportResultsScreen = () => (
  <>
    <TopoBackground />
    <ImportResults />
  </>
);

function ImportResults() {
  const { notificationId, jobId, from } = useLocalSearchParams<Record<string, string>>();
  const link = readImportLink(notificationId, jobId);
  const goBack = () => navigation.back('/mytrails');
  // If the history is already open below, go back to it. A second one on top would make Back seem broken.
  const showHistory = () => (from === 'imports' ? navigation.back(HISTORY) : navigation.replace(HISTORY));
  if (link.kind === 'history') return <ImportHistory onBack={goBack} />;
  if (link.kind !== 'invalid') {
    return <ImportedActivities key={link.id} link={link} onBack={goBack} onHistory={showHistory} />;
  }
  return (
    <>
      <PageHeader title="Import history" onBack={goBack} backLabel="Back" />
      <EmptyState
        Icon={Unlink}
        title="This import link is invalid."
        button={<Button kind="outline" label="Import history" onPress={showHistory} />}
      />
    </>
  );
}
