import Svg, { Circle, G, Line, Path } from 'react-native-svg';
import { wmoLabel } from '@/lib/weather/forecast';

const AMBER = '#fbbf24';
const CLOUD = 'M14 34h20a8 8 0 0 0 1.5-15.9A11 11 0 0 0 14.6 17 8.6 8.6 0 0 0 14 34z';
const RAYS = [0, 45, 90, 135, 180, 225, 270, 315];
const DROPS = [17, 24, 31];

export function WeatherIcon({ code, size = 48 }: { code: number; size?: number }) {
  const kind = wmoLabel(code);
  const isWet = kind === 'Rain' || kind === 'Snow';
  return (
    <Svg width={size} height={size} viewBox="0 0 48 48" role="img" aria-label={kind}>
      {kind === 'Clear' ? (
        <>
          <Circle cx={24} cy={24} r={9} fill={AMBER} fillOpacity={0.25} stroke={AMBER} strokeWidth={2.5} />
          {RAYS.map((angle) => (
            <Line
              key={angle}
              x1={24}
              y1={5}
              x2={24}
              y2={10}
              stroke={AMBER}
              strokeWidth={2.5}
              strokeLinecap="round"
              transform={`rotate(${angle} 24 24)`}
            />
          ))}
        </>
      ) : (
        <G transform={isWet ? 'translate(0 -6)' : undefined}>
          <Path d={CLOUD} fill="#94a3b8" fillOpacity={0.2} stroke="#cbd5e1" strokeWidth={2.5} />
        </G>
      )}
      {kind === 'Rain' &&
        DROPS.map((x) => (
          <Line
            key={x}
            x1={x + 1.5}
            y1={33}
            x2={x - 1.5}
            y2={41}
            stroke="#38bdf8"
            strokeWidth={2.5}
            strokeLinecap="round"
          />
        ))}
      {kind === 'Snow' &&
        DROPS.map((x, at) => <Circle key={x} cx={x} cy={at === 1 ? 40 : 36} r={2.3} fill="#bae6fd" />)}
    </Svg>
  );
}
