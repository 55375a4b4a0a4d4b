import {
  createContext,
  type Dispatch,
  type ReactNode,
  type SetStateAction,
  Suspense,
  use,
  useEffect,
  useState,
} from 'react';
import { StyleSheet, View } from 'react-native';

interface Props {
  isHidden: boolean;
  children: ReactNode;
}

/** Changes the number of modals that are open on the screen. */
export const OpenModals = createContext<Dispatch<SetStateAction<number>>>(() => {});

const NEVER = new Promise<never>(() => {});

/**
 * Suspends its children with a promise that never resolves. React would keep retrying if the promise were
 * thrown, so this calls `use`.
 */
function Frozen({ isFrozen, children }: { isFrozen: boolean; children: ReactNode }) {
  if (isFrozen) use(NEVER);
  return children;
}

/**
 * Wraps a screen. Out of sight, it keeps its state but doesn't render, and screen readers skip it. An open modal
 * keeps it rendering.
 */
export function FreezeWhenHidden({ isHidden, children }: Props) {
  // Freezes one render later, so that components inside still learn that they are out of sight.
  const [isFrozen, setFrozen] = useState(false);
  const [openModals, setOpenModals] = useState(0);
  useEffect(() => {
    const timer = setTimeout(setFrozen, 0, isHidden);
    return () => clearTimeout(timer);
  }, [isHidden]);
  return (
    <Suspense>
      <Frozen isFrozen={isHidden && isFrozen && openModals === 0}>
        <View
          style={styles.whole}
          accessibilityElementsHidden={isHidden}
          importantForAccessibility={isHidden ? 'no-hide-descendants' : 'auto'}
        >
          <OpenModals value={setOpenModals}>{children}</OpenModals>
        </View>
      </Frozen>
    </Suspense>
  );
}

const styles = StyleSheet.create({ whole: { flex: 1 } });
