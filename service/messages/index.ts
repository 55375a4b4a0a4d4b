import { migrate } from '../core/database';
import type { App, Core } from '../core/http';
import { registerGroups } from './groups';
import { registerInbox } from './inbox';
import { messageTables } from './tables';
import { registerThread } from './thread';
import { createMessageViews } from './visibility';

export function registerMessages(app: App, core: Core) {
  migrate(core.database, 'messages', messageTables);
  createMessageViews(core.database);
  registerInbox(app, core);
  registerThread(app, core);
  registerGroups(app, core);
}
