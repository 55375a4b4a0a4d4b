import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { communityTables } from './tables';
import { createVisibilityViews } from './visibility';

export function registerCommunity(_app: App, { database }: Core) {
  migrate(database, 'community', communityTables);
  createVisibilityViews(database);
}
