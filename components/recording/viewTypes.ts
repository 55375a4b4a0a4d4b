import type { ActivityTypeKey } from '@/lib/activityTypes';
import type { MapStyle } from '@/lib/maps/style';
import type { OfflineMapPack } from '@/lib/offline/savedAreas';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import type { RouteInstruction, RouteProgress } from '@/lib/recording/guidance';
import type { ActivityForm, ElevationSample, KmSplit, LiveFell, TrackPoint } from '@/lib/recording/types';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import type { BatteryWarning } from '@/tasks/preStartChecks';

/** The props of the recorder's views. The views only show these values and call the callbacks. */

export interface PickPhaseProps {
  selectedType: RecordingActivityType;
  activityTypeKey: ActivityTypeKey;
  setActivityTypeKey: (key: ActivityTypeKey) => void;
  foregroundGranted: boolean;
  backgroundGranted: boolean;
  backgroundTaskAvailable: boolean;
  /** Opens the app's page in the phone's settings. Tells the user if that fails. */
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

/** The props that the recording view and the live map share. */
interface LiveMapInputs {
  /** The live track. It grows in place, so use `pointCount` to notice changes. */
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
  /** Whether the map's tab is open. */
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
  /** A new array whenever the samples change, and only then. */
  elevationSamples: readonly ElevationSample[];
  splits: readonly KmSplit[];
}

export interface RecordingPhaseProps extends RecordedFigures, LiveMapInputs {
  paused: boolean;
  gpsLost: boolean;
  repairGps: () => void;
  /** The track may get gaps while the screen is off, so the user should keep it on. */
  bgFallback: boolean;
  activeTab: RecordingTab;
  setActiveTab: (tab: RecordingTab) => void;
  /** Whether the map has been opened. From then on, it stays mounted. */
  mapMounted: boolean;
  routeProgress: RouteProgress | null;
  routeInstruction: RouteInstruction | null;
  paceSecPerKm: number | null;
  speedKmh: number;
  altitudeM: number | null;
  /** How many whole kilometres are done. */
  lastKm: number;
  pauseRecording: () => void;
  resumeRecording: () => void;
  stopRecording: () => void;
  /** True while stopping, which may take some seconds if the app waits for a last position. */
  stopping: boolean;
  confirmDiscard: () => void;
  debugExpanded: boolean;
  setDebugExpanded: (expanded: boolean) => void;
  debugCopyMessage: string;
  /** Empty while the panel is closed. */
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
  /** Empty until the service has suggested one. */
  suggestedName: string;
  /** The account's default. The form follows it until the user touches the switch. */
  defaultPrivate: boolean;
  token: string | null;
  confirmDiscard: () => void;
}
