import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { jsonBody } from '@/lib/api/client';
import { requestAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';
import { markUnfollowed } from './follows';

const blocked = createStore<{ ids: ReadonlySet<string> }>(() => ({ ids: new Set() }));
onAccountChange(() => blocked.setState({ ids: new Set() }));

/** Emitted after a block or unblock. Totals that include the member, for example, have to be loaded again. */
export const blocksChanged = createSignal();

/**
 * Call this once the service has confirmed. Lists that are already loaded then hide everything by this
 * member, or show it again.
 */
function setBlocked(memberId: string, isBlocked: boolean) {
  const ids = new Set(blocked.getState().ids);
  if (isBlocked) ids.add(memberId);
  else ids.delete(memberId);
  blocked.setState({ ids });
  blocksChanged.emit();
}

export async function blockMember(memberId: string) {
  await requestAsUser('/account/blocks', jsonBody({ targetUserId: memberId }));
  markUnfollowed(memberId);
  setBlocked(memberId, true);
}

export async function unblockMember(memberId: string) {
  await requestAsUser('/account/blocks', jsonBody({ targetUserId: memberId }, 'DELETE'));
  setBlocked(memberId, false);
}

/** Members blocked since the app started. Only lists loaded before that still contain them. */
export const useBlockedMembers = () => useStore(blocked).ids;
