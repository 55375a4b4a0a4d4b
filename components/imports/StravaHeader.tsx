import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { PageHeader } from '@/components/ui/PageHeader';
import { colours } from '@/lib/ui/theme';

interface Props {
  /** Drawn in white on an orange tile. */
  mark: ReactNode;
  subtitle: string;
  backLabel: string;
  onBack: () => void;
}

/** The header of the lists that activities are imported from. */
export const StravaHeader = ({ mark, ...header }: Props) => (
  <PageHeader
    title="Import from Strava"
    icon={
      <View aria-hidden style={styles.tile}>
        {mark}
      </View>
    }
    {...header}
  />
);

const styles = StyleSheet.create({
  tile: {
    width: 36,
    height: 36,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colours.strava,
  },
});
