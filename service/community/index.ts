import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerBlocks } from './blocks';
import { registerFeed } from './feed';
import { registerFollows } from './follows';
import { registerInvitations } from './invitations';
import { registerMembers } from './members';
import { registerProfiles } from './profiles';
import { registerReports } from './reports';
import { communityTables } from './tables';
import { createVisibilityViews } from './visibility';

export function registerCommunity(app: App, core: Core) {
  const { database } = core;
  migrate(database, 'community', communityTables);
  createVisibilityViews(database);
  registerMembers(app, core);
  registerFollows(app, core);
  registerBlocks(app, core);
  registerProfiles(app, core);
  registerFeed(app, core);
  registerInvitations(app, core);
  registerReports(app, core);
}
