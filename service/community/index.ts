import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerBlocks } from './blocks';
import { registerMembers } from './members';
import { registerReports } from './reports';
import { communityTables } from './tables';
import { createVisibilityViews } from './visibility';

export function registerCommunity(app: App, core: Core) {
  const { database } = core;
  migrate(database, 'community', communityTables);
  createVisibilityViews(database);
  registerMembers(app, core);
  registerBlocks(app, core);
  registerReports(app, core);
}
