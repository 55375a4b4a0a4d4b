import { type ReactNode, Suspense, use, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';

interface Props {
  isAsleep: boolean;
  children: ReactNode;
}

const NEVER = new Promise<never>(() => {});

/** React draws what waits for a promise again once that is kept. A thrown one it may try again all the time. */
function Frozen({ isFrozen, children }: { isFrozen: boolean; children: ReactNode }) {
  if (isFrozen) use(NEVER);
  return children;
}

/** A screen out of sight stays as it is, without being drawn anew, and nothing in it can be reached. */
export function Sleeping({ isAsleep, children }: Props) {
  // It is drawn once more first, so that its parts see that they are out of sight.
  const [isFrozen, setFrozen] = useState(false);
  useEffect(() => {
    const timer = setTimeout(setFrozen, 0, isAsleep);
    return () => clearTimeout(timer);
  }, [isAsleep]);
  return (
    <Suspense>
      <Frozen isFrozen={isAsleep && isFrozen}>
        <View
          style={styles.whole}
          accessibilityElementsHidden={isAsleep}
          importantForAccessibility={isAsleep ? 'no-hide-descendants' : 'auto'}
        >
          {children}
        </View>
      </Frozen>
    </Suspense>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
