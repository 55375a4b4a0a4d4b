import { type ReactNode, useEffect, useState } from 'react';
import { Freeze } from 'react-freeze';
import { StyleSheet, View } from 'react-native';

interface Props {
  isAsleep: boolean;
  children: ReactNode;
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
    <Freeze freeze={isAsleep && isFrozen}>
      <View
        style={styles.whole}
        accessibilityElementsHidden={isAsleep}
        importantForAccessibility={isAsleep ? 'no-hide-descendants' : 'auto'}
      >
        {children}
      </View>
    </Freeze>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
