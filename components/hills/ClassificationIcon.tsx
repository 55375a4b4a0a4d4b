import { Image } from 'react-native';
import Svg, { Circle, G, Path } from 'react-native-svg';
import { CAIRN_STONES } from '@/components/ui/cairnStones';
import { CLASSIFICATION_COLOURS, normalizeIconKey } from '@/lib/hills/classificationColours';
import { getClassificationIconSource } from './classificationPictures';

interface Props {
  /** The hill list's name or slug, in any spelling. */
  classification: string | null | undefined;
  size?: number;
  /** The badge's colour when the list has no picture. */
  colour?: string;
}

/** A hill list's picture, or a badge with a cairn for a list without one. */
export function ClassificationIcon({ classification, size = 36, colour }: Props) {
  const name = classification ?? '';
  const source = getClassificationIconSource(name);
  if (source) return <Image source={source} style={{ width: size, height: size }} resizeMode="contain" />;

  const badgeColour = colour ?? CLASSIFICATION_COLOURS.get(normalizeIconKey(name)) ?? '#94a3b8';
  return (
    <Svg width={size} height={size} viewBox="0 0 44.34 44.34">
      <Circle cx={22.17} cy={22.17} r={21.27} fill="#231f20" stroke={badgeColour} strokeWidth={0.75} />
      <MountainPaths colour={badgeColour} />
    </Svg>
  );
}

function MountainPaths({ colour }: { colour: string }) {
  return (
    <G transform="translate(6.5 5.8) scale(0.061)">
      {CAIRN_STONES.map((stone) => (
        <Path key={stone.color} d={stone.shapes.join('')} fill={colour} />
      ))}
    </G>
  );
}
