import Bookmark from 'lucide-react-native/icons/bookmark';
import BookmarkCheck from 'lucide-react-native/icons/bookmark-check';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { jsonBody } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { useSession } from '@/lib/session/useSession';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';

interface Props {
  /** The guide's path in the app. The service identifies the guide by it. */
  guidePath: string;
  title: string;
  excerpt?: string | null;
  image?: string | null;
  guideType?: 'article' | 'route';
  /** Shows only the icon. */
  compact?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Adds a guide to the user's private list, or removes it. */
export function SaveGuideButton(props: Props) {
  // Each guide gets its own state, so that a late answer about one guide never shows on another.
  return <SaveButton key={props.guidePath} {...props} />;
}

async function isGuideSaved(guidePath: string, signal: AbortSignal) {
  const path = `/guides/saved?path=${encodeURIComponent(guidePath)}`;
  const options = { signal, cache: 'no-store', redirectOnUnauthorized: false } as const;
  // If the request fails, the guide counts as not saved. The user can still save it.
  return fetchJsonAsUser(path, options).then(
    (reply) => !!asObject(reply).saved,
    () => false,
  );
}

function SaveButton({ guidePath, title, excerpt, image, guideType = 'article', compact, style }: Props) {
  const isSignedIn = useSession() != null;
  const { value, change } = useLoad(`is saved ${guidePath}`, (signal) => isGuideSaved(guidePath, signal));
  const isSaved = value === true;
  const toggle = useAction(
    async () => {
      const body = jsonBody({ saved: !isSaved, guidePath, title, excerpt, image, guideType });
      const reply = asObject(await fetchJsonAsUser('/guides/saved', body));
      change(() => !!reply.saved);
    },
    {
      failure: { title: 'Saved Guides', message: 'This guide could not be updated. Please try again.' },
      skipsAlertOnceClosed: true,
    },
  );
  const Icon = isSaved ? BookmarkCheck : Bookmark;
  const colour = isSaved ? '#9fbc94' : colours.soft;
  return (
    <Press
      aria-label={isSaved ? `Remove ${title} from Saved Guides` : `Save ${title} for later`}
      aria-pressed={isSaved}
      aria-busy={toggle.isBusy}
      disabled={!isSignedIn || value === undefined || toggle.isBusy}
      onPress={toggle.run}
      style={[styles.button, compact && styles.compact, isSaved && styles.saved, style]}
    >
      <Icon size={compact ? 20 : 16} color={colour} />
      {!compact && (
        <Text style={[styles.label, { color: colour }]}>
          {toggle.isBusy ? 'Saving…' : isSaved ? 'Saved' : 'Save for later'}
        </Text>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: 112,
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
    backgroundColor: CHARCOAL_ELEVATED,
  },
  compact: { minWidth: 44, paddingHorizontal: 0 },
  saved: { borderColor: 'rgba(159,188,148,0.4)', backgroundColor: '#243221' },
  label: { fontSize: 14, fontWeight: '600' },
});
