import { createContext, use } from 'react';
import { linkTarget } from '@/lib/guides/guidePaths';
import type { GuideLinkContext } from '@/lib/navigation/webPages';
import { dialog } from '@/platform/dialog';
import { links } from '@/platform/links';
import { navigation } from '@/platform/navigation';

/** The open article. Some links in it can only be resolved with it. */
export const OpenArticle = createContext<GuideLinkContext | undefined>(undefined);

/** Opens a link in a guide: a screen of the app, or a web page. */
export async function resolveLink(
  url: string | undefined,
  router: Pick<typeof navigation, 'push'>,
  context?: GuideLinkContext,
) {
  if (!url) return;
  const target = linkTarget(url, context);
  if (target === 'invalid') {
    await dialog.tell(
      'Link unavailable',
      'This guide contains an invalid link. Please report it to Scarrowden.',
    );
  } else if ('route' in target) {
    router.push(target.route);
  } else {
    await links
      .open(target.page)
      .catch(() => dialog.tell('Could not open this link', 'Please try again when you have a connection.'));
  }
}

export function useGuideLink() {
  const context = use(OpenArticle);
  return (url: string | undefined) => void resolveLink(url, navigation, context);
}
