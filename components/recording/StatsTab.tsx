import { StatRow } from '@/components/ui/StatRow';
import { StatTile } from '@/components/ui/StatTile';
import { formatMetres, formatPace, formatSteps } from '@/lib/recording/figureTexts';
import { compassDir } from '@/lib/recording/guidance';
import { formatDist, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { SummitsCard } from './SummitsCard';
import type { RecordingPhaseProps } from './viewTypes';

const COLOURS = {
  distance: colours.mint,
  speed: colours.sky,
  route: colours.lilac,
  ascent: colours.lime,
  descent: colours.rose,
  altitude: colours.warning,
  steps: colours.pink,
  direction: colours.blue,
  points: colours.soft,
};

export function StatsTab(props: RecordingPhaseProps) {
  const { selectedType, distanceM, routeProgress } = props;
  return (
    <>
      <StatRow>
        <StatTile label="Distance" value={formatDist(distanceM)} color={COLOURS.distance} />
        <StatTile label="Pace / km" value={formatPace(props.paceSecPerKm)} color={selectedType.color} />
        <StatTile label="Speed" value={props.speedKmh.toFixed(1)} sub="km/h" color={COLOURS.speed} />
      </StatRow>
      {routeProgress?.status === 'on-route' && (
        <StatRow>
          <StatTile
            label="Route"
            value={`${roundHalfUp(routeProgress.percent)}%`}
            sub="Planned"
            color={COLOURS.route}
          />
          <StatTile label="To finish" value={formatDist(routeProgress.remaining)} color={COLOURS.route} />
          <StatTile
            label="Next"
            value={formatDist(routeProgress.nextWaypoint.distanceM)}
            sub={routeProgress.nextWaypoint.name}
            color={COLOURS.route}
          />
        </StatRow>
      )}
      <StatRow>
        <StatTile label="Ascent" value={formatMetres(props.elevationGainM)} color={COLOURS.ascent} />
        <StatTile label="Descent" value={formatMetres(props.elevationLossM)} color={COLOURS.descent} />
        <StatTile label="Altitude" value={formatMetres(props.altitudeM)} color={COLOURS.altitude} />
      </StatRow>
      <StatRow>
        {selectedType.stepsPerKm > 0 && (
          <StatTile label="Steps" value={formatSteps(props.stepCount)} color={COLOURS.steps} />
        )}
        <StatTile label="Direction" value={compassDir(props.headingBearing)} color={COLOURS.direction} />
        <StatTile label="Points" value={String(props.pointCount)} color={COLOURS.points} />
      </StatRow>
      <SummitsCard
        fells={props.summitedFells}
        none="Summits from this activity will appear here as you reach them."
      />
    </>
  );
}
