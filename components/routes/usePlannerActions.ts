import { type Notice, pickGpxRoute, shareGpxText } from '@/lib/routes/gpxFiles';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { gpxOfPlan, saveRoute } from '@/lib/routes/saveRoute';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';

// Not awaited, so that the button isn't busy while the user reads the alert.
const tell = ({ title, message }: Notice) => void dialog.tell(title, message);

interface Options {
  /** Called instead of saving when the route was planned by distance alone, which needs a warning first. */
  onRiskyRoute: () => void;
}

/** Saving, exporting and importing a route. They carry on while the planner's sheet is closed. */
export function usePlannerActions({ onRiskyRoute }: Options) {
  const saving = useAction(
    async () => {
      if (await saveRoute()) tell({ title: 'Saved', message: 'Route saved to your library.' });
    },
    {
      failure: {
        title: 'Route not saved',
        message: 'Scarrowden could not save this route. Please try again.',
      },
    },
  );
  const exporting = useAction(
    async () => {
      const planner = plannerState.getState();
      const notice = await shareGpxText(gpxOfPlan(planner), planner.routeName);
      if (notice) tell(notice);
    },
    {
      failure: {
        title: 'Export failed',
        message: 'An error occurred while exporting the GPX file.',
        overridesErrorMessage: true,
      },
    },
  );
  const importing = useAction(
    async () => {
      const picked = await pickGpxRoute();
      if (!picked) return;
      if ('title' in picked) return tell(picked);
      routePlanner.loadGpxRoute(picked.waypoints, picked.name, picked.trace);
    },
    { failure: { title: 'Error', message: 'Could not read GPX file.', overridesErrorMessage: true } },
  );
  return {
    isSaving: saving.isBusy,
    isExporting: exporting.isBusy,
    isImporting: importing.isBusy,
    handleSave: () =>
      plannerState.getState().routePriority === 'shortest' ? onRiskyRoute() : void saving.run(),
    saveDespiteRisk: () => void saving.run(),
    handleExportGPX: () => void exporting.run(),
    handleLoadGpx: () => void importing.run(),
  };
}

export type PlannerActions = ReturnType<typeof usePlannerActions>;
