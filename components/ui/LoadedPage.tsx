import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { useLoad } from '@/lib/ui/useLoad';
import { LoadFailureState } from './LoadFailureState';
import { Spinner } from './Spinner';

interface Props<Value> {
  header?: ReactNode;
  /** A sheet is as tall as what it holds: it keeps some room for what is on its way. */
  isSheet?: boolean;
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

/** A page or sheet of one load: its header at once, then the content, or why there is none. */
export function LoadedPage<Value>(props: Props<Value>) {
  const {
    header,
    isSheet = false,
    load,
    loading,
    failure,
    failureTitle,
    retrySpoken,
    afterFailure,
    children,
  } = props;
  const { value, error, isLoading, reload } = load;
  return (
    <>
      {header}
      {value !== undefined ? (
        children(value)
      ) : (
        <View style={isSheet ? styles.sheet : styles.page}>
          {isLoading ? (
            <Spinner fills label={loading} showsLabel={loading !== undefined} />
          ) : (
            <>
              <LoadFailureState
                compact={isSheet}
                title={failureTitle}
                message={typeof failure === 'string' ? apiErrorMessage(error, failure) : failure.always}
                onRetry={reload}
                retrySpoken={retrySpoken}
              />
              {afterFailure}
            </>
          )}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: 'center', gap: 16, padding: 16 },
  sheet: { minHeight: 200, justifyContent: 'center', padding: 16 },
});
