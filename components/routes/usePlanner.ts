import { useStore } from 'zustand';
import type { PlannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';

/** A part of the route being planned; drawn anew only when that part changes. */
export const usePlanner = <Part>(select: (planner: PlannerState) => Part): Part =>
  useStore(routePlanner.state, select);
