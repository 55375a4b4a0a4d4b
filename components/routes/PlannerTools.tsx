import type { LucideIcon } from 'lucide-react-native';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FolderOpen from 'lucide-react-native/icons/folder-open';
import Play from 'lucide-react-native/icons/play';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Save from 'lucide-react-native/icons/save';
import Share2 from 'lucide-react-native/icons/share-2';
import Sparkles from 'lucide-react-native/icons/sparkles';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { Spinner } from '@/components/ui/Spinner';
import { Text } from '@/components/ui/Text';
import { loadRouteDialog } from '@/lib/routes/loadRouteDialog';
import { isRouteReady, plannerState } from '@/lib/routes/plannerState';
import { routeGenerator } from '@/lib/routes/routeGenerator';
import { routePlanner } from '@/lib/routes/routePlanner';
import { planSignature, savedPlan } from '@/lib/routes/saveRoute';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { PlannerSection } from './PlannerSection';
import type { PlannerActions } from './usePlannerActions';

interface Props {
  actions: PlannerActions;
  onStartActivity: () => void;
}

/** Buttons to generate, record, save, export and load a route. */
export function PlannerTools({ actions, onStartActivity }: Props) {
  const isReady = useStore(plannerState, isRouteReady);
  const signature = useStore(plannerState, planSignature);
  const isSaved = useStore(savedPlan, (saved) => saved.signature === signature);
  const isLibraryLoading = useStore(loadRouteDialog.state, ({ isLoading }) => isLoading);
  const isLoading = isLibraryLoading || actions.isImporting;
  return (
    <PlannerSection title="PLAN & USE">
      <Press
        aria-label="Generate a route automatically"
        onPress={routeGenerator.openGenerateRouteModal}
        style={styles.generate}
      >
        <Sparkles size={20} color={colours.leaf} />
        <View style={styles.texts}>
          <Text look="item">Generate Route</Text>
          <Text look="small">Choose the essentials and compare honest options</Text>
        </View>
        <ChevronRight size={18} color={colours.muted} />
      </Press>
      {isReady ? (
        <Button
          size="large"
          Icon={Play}
          label="Start Activity"
          spoken="Start activity"
          onPress={onStartActivity}
        />
      ) : (
        <NotReady />
      )}
      <Text style={styles.group}>ROUTE TOOLS</Text>
      <View style={styles.tools}>
        <Tool
          Icon={Save}
          title={actions.isSaving ? 'Saving route…' : isSaved ? 'Route saved' : 'Save route'}
          line={isSaved ? 'Available in Planned Routes' : 'Keep it in your Planned Routes'}
          isBusy={actions.isSaving}
          disabled={!isReady || isSaved}
          onPress={actions.handleSave}
        />
        <Tool
          Icon={Share2}
          title="Export GPX"
          line="Use this route on another device"
          isBusy={actions.isExporting}
          disabled={!isReady}
          onPress={actions.handleExportGPX}
        />
        <Tool
          Icon={FolderOpen}
          title={isLoading ? 'Loading routes…' : 'Load a route'}
          line="Planned, completed or GPX"
          isBusy={isLoading}
          onPress={loadRouteDialog.open}
        />
      </View>
    </PlannerSection>
  );
}

function NotReady() {
  const count = useStore(plannerState, ({ waypoints }) => waypoints.length);
  const isRouting = useStore(plannerState, (planner) => planner.isRouting);
  if (count >= 2 && !isRouting) {
    return (
      <Button
        kind="outline"
        size="large"
        Icon={RefreshCw}
        label="Routing Failed · Try again"
        onPress={routePlanner.retryRouting}
      />
    );
  }
  return (
    <View style={styles.notReady}>
      <Play size={18} color={colours.muted} />
      <Text style={styles.notReadyText}>{count < 2 ? 'Add waypoints to start' : 'Calculating route…'}</Text>
    </View>
  );
}

interface ToolProps {
  Icon: LucideIcon;
  title: string;
  line: string;
  isBusy: boolean;
  disabled?: boolean;
  onPress: () => void;
}

function Tool({ Icon, title, line, isBusy, disabled = false, onPress }: ToolProps) {
  return (
    <Press
      aria-label={`${title}. ${line}`}
      aria-busy={isBusy}
      disabled={disabled || isBusy}
      onPress={onPress}
      style={styles.tool}
    >
      {isBusy ? <Spinner isIcon colour={colours.leaf} /> : <Icon size={20} color={colours.leaf} />}
      <View style={styles.texts}>
        <Text look="item">{title}</Text>
        <Text look="small">{line}</Text>
      </View>
      <ChevronRight size={18} color={colours.muted} />
    </Press>
  );
}

const row = { flexDirection: 'row', alignItems: 'center', gap: 14, paddingHorizontal: 14 } as const;

const styles = StyleSheet.create({
  generate: {
    ...row,
    minHeight: 62,
    paddingVertical: 10,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: 'rgba(134,166,123,0.3)',
    backgroundColor: 'rgba(93,122,82,0.12)',
  },
  texts: { flex: 1, gap: 1 },
  notReady: {
    ...row,
    minHeight: 56,
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  notReadyText: { color: colours.muted, fontSize: 16, fontWeight: '700' },
  group: { paddingTop: 6, color: colours.muted, fontSize: 12, fontWeight: '700', letterSpacing: 0.6 },
  tools: {
    borderRadius: 16,
    borderWidth: 1,
    borderColor: CHARCOAL_BORDER,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  tool: { ...row, minHeight: 60, paddingVertical: 9 },
});
