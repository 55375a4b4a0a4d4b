import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { apiErrorMessage } from '@/lib/api/client';
import type { useLoad } from '@/lib/ui/useLoad';
import { LoadFailureState } from './LoadFailureState';
import { Spinner } from './Spinner';

interface Props<Value> {
  header?: ReactNode;
  /** A sheet is only as tall as its content, so this gives it a minimum height while it loads. */
  isSheet?: boolean;
  load: ReturnType<typeof useLoad<Value>>;
  /** Text below the spinner, if the spinner alone says too little. */
  loading?: string;
  /** The message for errors without one of their own. `always` replaces the message of every error. */
  failure: string | { always: string };
  /** Replaces the default title of the failure panel. */
  failureTitle?: string;
  retryLabel?: string;
  /** What screen readers say for the "Try again" button. It should name what is loaded. */
  retrySpoken?: string;
  /** Shown below the failure panel, such as a button that leads elsewhere. */
  afterFailure?: ReactNode;
  children: (value: Value) => ReactNode;
}

/** A page or sheet for one `useLoad`. Shows the header at once, then the content or the failure. */
export function LoadedPage<Value>(props: Props<Value>) {
  const {
    header,
    isSheet = false,
    load,
    loading,
    failure,
    failureTitle,
    retryLabel,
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
                retryLabel={retryLabel}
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
