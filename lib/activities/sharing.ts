import { WEB_BASE_URL } from '@/lib/api/address';
import { links } from '@/platform/links';
import { share } from '@/platform/share';

/** The public web address of an activity, for sharing with other apps. */
export const publicLink = (id: string) => `${WEB_BASE_URL}/routes/${encodeURIComponent(id)}`;

export const shareLink = (id: string, name: string) =>
  share.text({
    message: `Check out this activity on Scarrowden: ${name}\n${publicLink(id)}`,
    url: publicLink(id),
  });

/** Shares the public link on WhatsApp, or with the phone's share sheet if WhatsApp doesn't open. */
export async function shareOnWhatsApp(id: string, name: string) {
  const message = `${name} ${publicLink(id)}`;
  await links.open(`https://wa.me/?text=${encodeURIComponent(message)}`).catch(() => share.text({ message }));
}
