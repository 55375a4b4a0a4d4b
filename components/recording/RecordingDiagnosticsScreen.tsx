import Copy from 'lucide-react-native/icons/copy';
import Lock from 'lucide-react-native/icons/lock';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { EmptyState } from '@/components/ui/EmptyState';
import { IconButton } from '@/components/ui/IconButton';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { PageHeader } from '@/components/ui/PageHeader';
import { apiErrorMessage } from '@/lib/api/client';
import { loadDiagnosticsSessions } from '@/lib/recording/diagnosticsSessions';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { clipboard } from '@/platform/clipboard';
import { navigation } from '@/platform/navigation';
import { RefreshControl } from '@/platform/refreshControl';
import { DiagnosticsCard } from './DiagnosticsCard';

const NOTICE_MS = 1800;
const FAILURE = 'Recording diagnostics could not be loaded.';

/** For testers of the recorder: how each of their recordings went. */
export function RecordingDiagnosticsScreen() {
  const load = useLoad('diagnostics', loadDiagnosticsSessions);
  const { value, error, isLoading, reload } = load;
  const [notice, setNotice] = useState('');
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(setNotice, NOTICE_MS, '');
    return () => clearTimeout(timer);
  }, [notice]);

  const copyLogs = () =>
    clipboard.write(JSON.stringify(value ?? [], null, 2)).then(
      () => setNotice('Session diagnostics copied to clipboard.'),
      () => setNotice('Could not copy diagnostics.'),
    );
  // If reloading fails, the old reports stay. Show the failure, so that nobody takes them for new ones.
  const state = value && error ? apiErrorMessage(error, FAILURE) : 'Private live-recording tester telemetry';
  return (
    <LoadedPage
      load={load}
      failure={FAILURE}
      retrySpoken="Try loading diagnostics again"
      header={
        <PageHeader
          title="Recording Diagnostics"
          subtitle={notice || state}
          onBack={() => navigation.back('/settings')}
          backLabel="Back"
          actions={
            value && (
              <>
                <IconButton
                  Icon={RefreshCw}
                  label="Refresh diagnostics"
                  colour={colours.leaf}
                  isBusy={isLoading}
                  onPress={reload}
                />
                <IconButton Icon={Copy} label="Copy diagnostics" colour={colours.leaf} onPress={copyLogs} />
              </>
            )
          }
        />
      }
    >
      {(sessions) =>
        sessions === null ? (
          <EmptyState
            Icon={Lock}
            title="Recording diagnostics are only available to the approved test accounts."
          />
        ) : (
          <ScrollView
            refreshControl={
              <RefreshControl refreshing={isLoading} onRefresh={reload} tintColor={colours.leaf} />
            }
            contentContainerStyle={styles.list}
          >
            {sessions.map((session) => (
              <DiagnosticsCard key={session.id} session={session} />
            ))}
          </ScrollView>
        )
      }
    </LoadedPage>
  );
}

const styles = StyleSheet.create({
  list: { flexGrow: 1, gap: 10, padding: 16 },
});
