import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { createSummitView } from './summits';
import { hillTables } from './tables';

export function registerHills(_app: App, { database }: Core) {
  migrate(database, 'hills', hillTables);
  createSummitView(database);
}
