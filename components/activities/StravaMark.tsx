import Svg, { Path } from 'react-native-svg';
import { colours } from '@/lib/ui/theme';

interface Props {
  size?: number;
  colour?: string;
}

export const StravaMark = ({ size = 12, colour = colours.strava }: Props) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path d="M9.5 1 17 15.5h-4.4L9.5 9.4 6.4 15.5H2Z" fill={colour} />
    <Path d="m14.8 23-4.4-8.6h3.1l1.3 2.7 1.4-2.7h3.1Z" fill={colour} fillOpacity={0.6} />
  </Svg>
);
