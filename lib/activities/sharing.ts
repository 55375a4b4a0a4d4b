import { WEB_ORIGIN } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { asObject, readNumber } from '@/lib/api/read';
import { askAsUser, requestAsUser } from '@/lib/session/asUser';
import { links } from '@/platform/links';
import { share } from '@/platform/share';

/** The one address of an activity that other apps are given. */
export const publicLink = (id: string) => `${WEB_ORIGIN}/routes/${encodeURIComponent(id)}`;

export const shareLink = (id: string, name: string) =>
  share.text({
    message: `Check out this activity on Scarrowden: ${name}\n${publicLink(id)}`,
    url: publicLink(id),
  });

const positiveId = (value: unknown): number | null => {
  const id = readNumber(value) ?? 0;
  return Number.isSafeInteger(id) && id > 0 ? id : null;
};

/** Posts the activity in the conversation with a walker, which shows it as a card. */
export async function sendToWalker(activityId: string, walkerId: string) {
  const sharedRouteId = positiveId(activityId);
  if (!sharedRouteId) throw new Error('This activity link is invalid. Close this screen and try again.');
  const reply = await askAsUser('/messages', jsonBody({ targetUserId: walkerId }));
  const conversationId = positiveId(asObject(reply).conversationId);
  if (!conversationId) throw new Error('Conversation was not returned.');
  await requestAsUser(`/messages/${conversationId}`, jsonBody({ content: null, sharedRouteId }));
}

/** Through its public link; the phone's own sheet when it doesn't open. */
export async function shareOnWhatsApp(id: string, name: string) {
  const message = `${name} ${publicLink(id)}`;
  await links.open(`https://wa.me/?text=${encodeURIComponent(message)}`).catch(() => share.text({ message }));
}
