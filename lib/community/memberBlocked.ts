import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { jsonBody } from '@/lib/api/client';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { requestAsUser } from '@/lib/session/asUser';
import { createSignal } from '@/lib/signal';
import { followEnded } from './follows';

const blocked = createStore<{ ids: ReadonlySet<string> }>(() => ({ ids: new Set() }));
whenAccountChanges(() => blocked.setState({ ids: new Set() }));

/** For what counts such members' doings: a sum doesn't follow by itself. */
export const blocksChanged = createSignal();

/** The service has agreed: lists that came before leave out all that is this member's, or show it again. */
function setBlocked(memberId: string, isBlocked: boolean) {
  const ids = new Set(blocked.getState().ids);
  if (isBlocked) ids.add(memberId);
  else ids.delete(memberId);
  blocked.setState({ ids });
  blocksChanged.emit();
}

export async function blockMember(memberId: string) {
  await requestAsUser('/account/blocks', jsonBody({ targetUserId: memberId }));
  followEnded(memberId);
  setBlocked(memberId, true);
}

export async function unblockMember(memberId: string) {
  await requestAsUser('/account/blocks', jsonBody({ targetUserId: memberId }, 'DELETE'));
  setBlocked(memberId, false);
}

/** Members blocked since the app started. What comes from the service later holds nothing of theirs. */
export const useBlockedMembers = () => useStore(blocked).ids;
