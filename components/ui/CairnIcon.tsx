import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { colours } from '@/lib/ui/theme';
import { CAIRN_STONES } from './cairnStones';

const IN_ONE_COLOUR = CAIRN_STONES.flatMap(({ shapes }) => shapes).join('');

interface Props {
  size?: number;
  color?: ColorValue;
  /** Draws each stone in its own colour, and ignores `color`. */
  brand?: boolean;
}

export function CairnIcon({ size = 24, color = colours.muted, brand = false }: Props) {
  return (
    <Svg width={size} height={size} viewBox="0 0 512 512">
      {brand ? (
        CAIRN_STONES.map((stone) => <Path key={stone.color} d={stone.shapes.join('')} fill={stone.color} />)
      ) : (
        <Path d={IN_ONE_COLOUR} fill={color} />
      )}
    </Svg>
  );
}
