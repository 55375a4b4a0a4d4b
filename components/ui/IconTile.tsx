import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet, View } from 'react-native';
import { withOpacity } from '@/lib/ui/colour';
import type { CairnIcon } from './CairnIcon';

interface Props {
  Icon: LucideIcon | typeof CairnIcon;
  colour: string;
  size?: number;
}

/** An icon on a tile tinted in its colour. */
export function IconTile({ Icon, colour, size = 52 }: Props) {
  return (
    <View
      style={[
        styles.tile,
        { width: size, height: size, borderRadius: size * 0.3, backgroundColor: withOpacity(colour, 0.18) },
      ]}
    >
      <Icon size={size * 0.52} color={colour} />
    </View>
  );
}

const styles = StyleSheet.create({ tile: { alignItems: 'center', justifyContent: 'center' } });
