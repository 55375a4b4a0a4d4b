import { fitTo } from '@/lib/mapScreen/mapCamera';
import { routePlanner } from '@/lib/routes/routePlanner';

/** Where the whole planned line is in sight, between the buttons. */
const PADDING = { top: 110, right: 92, bottom: 160, left: 48 };

export const returnToPlottedRoute = () => fitTo(routePlanner.state.getState().route.line, PADDING);
