import { type Database, migrate } from '../core/database';
import { addWalkers } from './walkers';

/** The made-up people and walks that a new practice service begins with. */
export function addDemonstration(database: Database) {
  migrate(database, 'demonstration', [addWalkers]);
}
