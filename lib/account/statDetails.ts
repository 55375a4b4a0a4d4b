import { activityTypeColor, activityTypeLabel } from '@/lib/activityTypes';
import { countWithNoun, formatCount } from '@/lib/ui/format';
import { type AccountStatsFigures, fmtDate, fmtDur, fmtPace, type StatMonthBucket } from './statistics';
import {
  byAscent,
  byDistance,
  type ComparisonRow,
  compareActivityTypes,
  compareWithGoals,
  JOURNEYS_KM,
  km,
  MAX_TYPES,
  MOUNTAINS_M,
  metres,
  nameAndDate,
  ONE_CLIMB_M,
  ONE_WALK_KM,
  type RankedActivity,
  rank,
  SNOWDON_M,
  share,
} from './statRows';

/** What the page of one statistic shows, from top to bottom. */
export interface StatDetail {
  hero: { caption: string; figure: string; unit: string; line: string | null };
  chips: { label: string; value: string }[];
  cards: ({ title: string } & ({ rows: ComparisonRow[] } | { months: StatMonthBucket[] }))[];
  ranking: { title: string; activities: RankedActivity[] };
}

const DAY_S = 86_400;
/** The paces at which a pace bar is full and empty, in seconds per kilometre. */
const [FASTEST_SHOWN_S, SLOWEST_SHOWN_S] = [200, 900];

const VIEWS = {
  distance({ totalDistKm, count, avgDistKm, topDist, mDist, byTypeArr }: AccountStatsFigures): StatDetail {
    return {
      hero: {
        caption: 'Total Distance',
        figure: totalDistKm.toFixed(1),
        unit: ' km',
        line: `across ${countWithNoun(count, 'activity', 'activities')}`,
      },
      chips: [
        { label: 'avg / activity', value: km(avgDistKm) },
        { label: 'longest', value: km((topDist[0]?.distance ?? 0) / 1000) },
        { label: 'activities', value: formatCount(count) },
      ],
      cards: [
        { title: 'Journey Equivalents', rows: compareWithGoals(totalDistKm, JOURNEYS_KM) },
        { title: 'Monthly Distance (last 6 months)', months: mDist },
        {
          title: 'By Activity Type',
          rows: compareActivityTypes(byTypeArr, ({ dist }) => dist, totalDistKm, km),
        },
      ],
      ranking: { title: 'Top 10 Longest Activities', activities: byDistance(topDist) },
    };
  },

  elevation({ totalElevM, avgElevM, topElev, mElev, byTypeArr }: AccountStatsFigures): StatDetail {
    const climbed = byTypeArr.filter(({ elev }) => elev > 0);
    return {
      hero: {
        caption: 'Total Elevation Gain',
        figure: formatCount(totalElevM),
        unit: ' m',
        line: `cumulative ascent · avg ${metres(avgElevM)} / activity`,
      },
      chips: [
        { label: 'avg / activity', value: metres(avgElevM) },
        { label: 'biggest climb', value: metres(topElev[0]?.ascent ?? 0) },
        { label: '× Snowdon', value: `${(totalElevM / SNOWDON_M).toFixed(1)}×` },
      ],
      cards: [
        {
          title: 'Mountain Equivalents',
          rows: compareWithGoals(totalElevM, MOUNTAINS_M).map((row, at) => {
            const times = totalElevM / MOUNTAINS_M[at]![1];
            return times >= 1 ? { ...row, display: `${times.toFixed(1)}×` } : row;
          }),
        },
        { title: 'Monthly Elevation (last 6 months)', months: mElev },
        {
          title: 'By Activity Type',
          rows: compareActivityTypes(climbed, ({ elev }) => elev, totalElevM, metres),
        },
      ],
      ranking: { title: 'Top 10 Biggest Climbs', activities: byAscent(topElev) },
    };
  },

  time({ totalDurSec, count, avgDurSec, topDur, mTime, byTypeArr }: AccountStatsFigures): StatDetail {
    const days = Math.floor(totalDurSec / DAY_S);
    const hours = Math.floor((totalDurSec % DAY_S) / 3600);
    const timed = byTypeArr.filter(({ dur }) => dur > 0);
    return {
      hero: {
        caption: 'Total Time on Foot',
        figure: `${formatCount(Math.floor(totalDurSec / 3600))}h`,
        unit: ` ${Math.floor((totalDurSec % 3600) / 60)}m`,
        line: `${countWithNoun(days, 'day')} ${countWithNoun(hours, 'hour')} — across ${countWithNoun(count, 'activity', 'activities')}`,
      },
      chips: [
        { label: 'avg / activity', value: fmtDur(avgDurSec) },
        { label: 'longest session', value: fmtDur(topDur[0]?.duration ?? 0) },
        { label: 'total days', value: `${days}d` },
      ],
      cards: [
        { title: 'Monthly Hours (last 6 months)', months: mTime },
        {
          title: 'Time by Activity Type',
          rows: compareActivityTypes(timed, ({ dur }) => dur, totalDurSec, fmtDur),
        },
      ],
      ranking: {
        title: 'Top 10 Longest Sessions',
        activities: rank(topDur, ({ duration }) => fmtDur(duration ?? 0)),
      },
    };
  },

  climb({ topElev, avgElevM, elevationCount }: AccountStatsFigures): StatDetail {
    const best = topElev[0]?.ascent ?? 0;
    return {
      hero: {
        caption: 'Personal Best — Single Activity',
        figure: formatCount(best),
        unit: ' m',
        line: nameAndDate(topElev[0]),
      },
      chips: [
        { label: 'avg / activity', value: metres(avgElevM) },
        { label: '× Snowdon', value: `${(best / SNOWDON_M).toFixed(2)}×` },
        { label: 'with elevation', value: formatCount(elevationCount) },
      ],
      cards: [{ title: 'Mountain Comparison', rows: compareWithGoals(best, ONE_CLIMB_M) }],
      ranking: { title: 'Top 10 Activities by Ascent', activities: byAscent(topElev) },
    };
  },

  longest({ topDist, avgDistKm, totalDistKm, count }: AccountStatsFigures): StatDetail {
    const best = (topDist[0]?.distance ?? 0) / 1000;
    return {
      hero: {
        caption: 'Personal Best — Single Distance',
        figure: best.toFixed(1),
        unit: ' km',
        line: nameAndDate(topDist[0]),
      },
      chips: [
        { label: 'avg distance', value: km(avgDistKm) },
        { label: 'total tracked', value: km(totalDistKm, 0) },
        { label: 'activities', value: formatCount(count) },
      ],
      cards: [{ title: 'Famous Route Comparison', rows: compareWithGoals(best, ONE_WALK_KM) }],
      ranking: { title: 'All Routes Ranked by Distance', activities: byDistance(topDist) },
    };
  },

  pace({ avgPaceSec, bestPace, worstPace, paceCount, mPace, paceByType, topFast }: AccountStatsFigures) {
    if (avgPaceSec === null) return null;
    const perKm = (seconds: number | null) => `${fmtPace(seconds ?? 0)}/km`;
    return {
      hero: {
        caption: 'Average Pace',
        figure: fmtPace(avgPaceSec),
        unit: ' /km',
        line: `computed from ${countWithNoun(paceCount, 'activity', 'activities')} with GPS distance`,
      },
      chips: [
        { label: 'best pace', value: perKm(bestPace) },
        { label: 'slowest', value: perKm(worstPace) },
        { label: 'with data', value: formatCount(paceCount) },
      ],
      cards: [
        { title: 'Pace Trend (last 6 months avg)', months: mPace },
        {
          title: 'Average Pace by Activity Type',
          rows: paceByType.slice(0, MAX_TYPES).flatMap(({ type, pace, count }) =>
            pace === null
              ? []
              : {
                  label: `${activityTypeLabel(type)} (${countWithNoun(count, 'act')})`,
                  colour: activityTypeColor(type),
                  share: share(SLOWEST_SHOWN_S - pace, SLOWEST_SHOWN_S - FASTEST_SHOWN_S),
                  display: perKm(pace),
                },
          ),
        },
      ],
      ranking: {
        title: 'Top 10 Fastest Activities',
        activities: rank(
          topFast,
          ({ paceSecPerKm }) => perKm(paceSecPerKm),
          ({ distance, createdAt }) => `${km((distance ?? 0) / 1000)} · ${fmtDate(createdAt)}`,
        ),
      },
    } satisfies StatDetail;
  },
};

/** Null when no activity has data for this statistic. */
export const statDetail = (type: keyof typeof VIEWS, figures: AccountStatsFigures): StatDetail | null =>
  VIEWS[type](figures);
