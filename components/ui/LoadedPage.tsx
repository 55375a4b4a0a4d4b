import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { useLoad } from '@/lib/ui/useLoad';
import { LoadFailureState } from './LoadFailureState';
import { Spinner } from './Spinner';

interface Props<Value> {
  header: ReactNode;
  load: ReturnType<typeof useLoad<Value>>;
  /** Drawn while it loads, where a spinner alone says too little. */
  loading?: string;
  /** Said of a failure that has no words of its own, or of every failure. */
  failure: string | { always: string };
  /** In place of the panel's own title. */
  failureTitle?: string;
  /** Says what is tried again, to those who can't see it. */
  retrySpoken?: string;
  /** Another way on, under the panel of a failure. */
  afterFailure?: ReactNode;
  children: (value: Value) => ReactNode;
}

/** A page of one load: its header at once, then the content, or why there is none. */
export function LoadedPage<Value>(props: Props<Value>) {
  const { header, load, loading, failure, failureTitle, retrySpoken, afterFailure, children } = props;
  const { value, error, isLoading, reload } = load;
  return (
    <>
      {header}
      {value !== undefined ? (
        children(value)
      ) : isLoading ? (
        <Spinner fills label={loading} showsLabel={loading !== undefined} />
      ) : (
        <View style={styles.failure}>
          <LoadFailureState
            title={failureTitle}
            message={typeof failure === 'string' ? apiErrorMessage(error, failure) : failure.always}
            onRetry={reload}
            retrySpoken={retrySpoken}
          />
          {afterFailure}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  failure: { flex: 1, justifyContent: 'center', gap: 16, padding: 16 },
});
