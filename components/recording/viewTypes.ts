import type { ActivityTypeKey } from '@/lib/activityTypes';
import type { MapStyle } from '@/lib/maps/style';
import type { OfflineMapPack } from '@/lib/offline/savedAreas';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import type { RouteInstruction, RouteProgress } from '@/lib/recording/guidance';
import type { ActivityForm, ElevationSample, KmSplit, LiveFell, TrackPoint } from '@/lib/recording/types';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import type { BatteryWarning } from '@/tasks/preStartChecks';

/** What the recorder hands to its views. They show it and ask through the callbacks; none of it is theirs. */

export interface PickPhaseProps {
  selectedType: RecordingActivityType;
  activityTypeKey: ActivityTypeKey;
  setActivityTypeKey: (key: ActivityTypeKey) => void;
  foregroundGranted: boolean;
  backgroundGranted: boolean;
  backgroundTaskAvailable: boolean;
  /** Opens the app's page in the phone's settings, and says so itself when it can't. */
  openLocationSettings: () => void;
  startRecording: () => void;
  backgroundModalVisible: boolean;
  /** The phone is being asked for background location. */
  enabling: boolean;
  handleEnableBackgroundLocation: () => void;
  resolveBackgroundLocationChoice: (allowed: boolean) => void;
  batteryWarning: BatteryWarning | null;
  handleBatteryProceed: () => void;
  handleBatteryCancel: () => void;
}

export type RecordingTab = 'stats' | 'elevation' | 'splits' | 'map';

/** What the recording view and the live map both draw from. */
interface LiveMapInputs {
  /** The live track. It grows in place, so `pointCount` tells that it changed. */
  points: readonly TrackPoint[];
  pointCount: number;
  plannedRoute: PlannedRoute | null;
  mapStyle: MapStyle | string | null;
  mapStyleId: string | null;
  offlinePacks: readonly OfflineMapPack[];
  fells: readonly LiveFell[];
  summitedFells: readonly LiveFell[];
  /** Degrees clockwise from north. */
  headingBearing: number | null;
}

export interface LiveMapProps extends LiveMapInputs {
  color: string;
  /** The map's tab is the one shown. */
  visible: boolean;
}

/** The figures that are shown while recording and afterwards. */
interface RecordedFigures {
  selectedType: RecordingActivityType;
  elapsedSec: number;
  distanceM: number;
  elevationGainM: number;
  /** Positive. */
  elevationLossM: number;
  stepCount: number;
  /** Handed over as a new list when it has changed, and only then. */
  elevationSamples: readonly ElevationSample[];
  splits: readonly KmSplit[];
}

export interface RecordingPhaseProps extends RecordedFigures, LiveMapInputs {
  paused: boolean;
  gpsLost: boolean;
  repairGps: () => void;
  /** The recording depends on the open screen. */
  bgFallback: boolean;
  activeTab: RecordingTab;
  setActiveTab: (tab: RecordingTab) => void;
  /** The map has been shown once and stays. */
  mapMounted: boolean;
  routeProgress: RouteProgress | null;
  routeInstruction: RouteInstruction | null;
  paceSecPerKm: number | null;
  speedKmh: number;
  altitudeM: number | null;
  /** Whole kilometres done. */
  lastKm: number;
  pauseRecording: () => void;
  resumeRecording: () => void;
  stopRecording: () => void;
  /** May take some seconds, for a last position. */
  stopping: boolean;
  confirmDiscard: () => void;
  debugExpanded: boolean;
  setDebugExpanded: (expanded: boolean) => void;
  debugCopyMessage: string;
  /** Read only while the panel is open. */
  debugLogText: string;
  copyDebugLog: () => void;
}

export interface SummaryPhaseProps extends RecordedFigures {
  pointCount: number;
  summitedFells: readonly LiveFell[];
  points: readonly TrackPoint[];
  activityTypeKey: ActivityTypeKey;
  setActivityTypeKey: (key: ActivityTypeKey) => void;
  saveModalVisible: boolean;
  setSaveModalVisible: (visible: boolean) => void;
  saveActivity: (form: ActivityForm) => void;
  saving: boolean;
  /** Empty until there is one. */
  suggestedName: string;
  /** May change while the form is open: it then follows, unless the user has touched the switch. */
  defaultPrivate: boolean;
  token: string | null;
  confirmDiscard: () => void;
}
