import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { type MemberSummary, normaliseMemberList } from '@/lib/api/members';
import { asObject, asText } from '@/lib/api/read';
import { changeAsUser, fetchJsonAsUser, requestAsUser } from '@/lib/session/asUser';
import { sessionStore } from '@/lib/session/currentSession';
import { deleteTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { photos } from '@/platform/photos';
import { isSmallEnough, pendingFileFromPickerAsset, uploadAttachment } from './attachments';
import { conversationEdits } from './inbox';

export const MAX_MEMBERS = 50;
const PHOTO_QUALITY = 0.82;

const pathOf = (groupId: string, part: 'members' | 'group') => `/messages/${groupId}/${part}`;

export interface GroupMembers {
  members: MemberSummary[];
  /** Whether the signed-in user is an admin. */
  isAdmin: boolean;
}

export async function loadGroupMembers(groupId: string, signal?: AbortSignal): Promise<GroupMembers> {
  const reply = asObject(await fetchJsonAsUser(pathOf(groupId, 'members'), { signal }));
  const members = normaliseMemberList(reply.members, MAX_MEMBERS);
  const ownId = sessionStore.getState().session?.userId;
  // The chat and the list of conversations also show the number of members.
  conversationEdits.update(groupId, { otherParticipants: members.filter(({ id }) => id !== ownId) });
  return { members, isAdmin: reply.currentUserIsAdmin === true };
}

export async function saveGroupName(groupId: string, name: string) {
  await requestAsUser(pathOf(groupId, 'group'), jsonBody({ name }, 'PATCH'));
  conversationEdits.update(groupId, { name });
}

/** Lets the user choose a square picture for the group. */
export async function chooseGroupPhoto(groupId: string) {
  const [picked] = await photos.pick({ square: true, quality: PHOTO_QUALITY });
  if (!picked) return;
  try {
    const photo = pendingFileFromPickerAsset(picked);
    if (!(await isSmallEnough(photo))) {
      void dialog.tell('Photo too large', 'Choose a group photo that is 25 MB or smaller.');
      return;
    }
    const { mediaUrl, mediaType } = await uploadAttachment(photo, createIdempotencyKeys());
    if (mediaType !== 'image') throw new Error('Choose a valid image.');
    const { groupImage } = await changeAsUser(
      pathOf(groupId, 'group'),
      jsonBody({ image: mediaUrl }, 'PATCH'),
    );
    conversationEdits.update(groupId, { groupImage: asText(groupImage) ?? mediaUrl });
  } finally {
    await deleteTemporaryCacheFile(picked.uri);
  }
}

/** An action on a group or on one of its members. */
export type MemberAction =
  { kind: 'add' | 'remove' | 'admin'; member: MemberSummary } | { kind: 'leave' | 'delete' };

export function runMemberAction(groupId: string, action: MemberAction): Promise<unknown> {
  const [members, group] = [pathOf(groupId, 'members'), pathOf(groupId, 'group')];
  switch (action.kind) {
    case 'add':
      return requestAsUser(members, jsonBody({ userId: action.member.id }));
    case 'remove':
      return requestAsUser(members, jsonBody({ userId: action.member.id }, 'DELETE'));
    case 'admin': {
      const { id, isAdmin } = action.member;
      return requestAsUser(group, jsonBody({ targetUserId: id, isAdmin: !isAdmin }, 'PATCH'));
    }
    case 'leave':
      // Without a member's id, the service removes the signed-in user.
      return requestAsUser(members, jsonBody({}, 'DELETE'));
    case 'delete':
      return requestAsUser(group, { method: 'DELETE' });
  }
}
