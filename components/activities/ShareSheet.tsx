import Link from 'lucide-react-native/icons/link';
import Share from 'lucide-react-native/icons/share-2';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { BottomSheet } from '@/components/ui/BottomSheet';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { useIsKeyboardOpen } from '@/components/ui/useIsKeyboardOpen';
import { publicLink, shareLink } from '@/lib/activities/sharing';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import type { MemberSummary } from '@/lib/api/members';
import { sendToUser } from '@/lib/messages/sendToUser';
import { colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { dialog } from '@/platform/dialog';
import { share } from '@/platform/share';
import { type RecipientGroup, ShareRecipients } from './ShareRecipients';

interface Props {
  activity: { id: string; name: string; isPrivate: boolean; isOwner: boolean };
  /** Whom the sheet offers. Pages use "followers". Cards use "following", which also searches all members. */
  recipients?: RecipientGroup;
  onClose: () => void;
}

/** Sends an activity to another member, or shares its public link. Render it only while it is open. */
export function ShareSheet({ activity, recipients = 'following', onClose }: Props) {
  const { id, name, isPrivate, isOwner } = activity;
  const [sentUserIds, setSentUserIds] = useState<string[]>([]);
  const [keys] = useState(createIdempotencyKeys);
  const isFromPage = recipients === 'followers';
  // On small phones, the links would leave no room for the people that the user is searching for.
  const isKeyboardOpen = useIsKeyboardOpen();

  async function sendTo({ id: walkerId, name: walker }: MemberSummary) {
    await sendToUser(id, walkerId, keys);
    setSentUserIds((all) => [...all, walkerId]);
    if (!isFromPage) return;
    onClose();
    void dialog.tell('Sent!', `Activity shared with ${walker}.`);
  }
  const send = useAction(sendTo, {
    question: (walker) => ({
      title: `Send to ${walker.name}?`,
      message: `This will share “${name}” in your Scarrowden conversation.`,
      yes: 'Send activity',
    }),
    failure: {
      title: isFromPage ? 'Could not share activity' : 'Could not send activity',
      message: 'Please try again.',
    },
  });
  const link = useAction(() => share.text({ url: publicLink(id) }), {
    failure: { title: 'Could not share link', message: 'Please try again.' },
  });
  const elsewhere = useAction(() => shareLink(id, name), {
    failure: { title: 'Could not share activity', message: 'Please try again.' },
  });

  return (
    <BottomSheet
      visible
      isList
      maxHeight={isFromPage ? '80%' : undefined}
      title={isFromPage ? 'Send to a friend' : 'Send activity'}
      subtitle={
        isPrivate
          ? 'Private routes are sent securely inside Scarrowden. Public links are disabled.'
          : undefined
      }
      closeLabel={isFromPage ? 'Close friend picker' : 'Close sharing options'}
      isBusy={isFromPage && send.isBusy}
      onClose={onClose}
      footer={
        !isPrivate &&
        !isFromPage &&
        !isKeyboardOpen && (
          <>
            <Button kind="outline" label="Share route link" Icon={Link} onPress={link.run} />
            <Text numberOfLines={1} style={styles.address}>
              {publicLink(id).replace(/^https?:\/\//, '')}
            </Text>
            <Button
              kind="quiet"
              label="Share elsewhere"
              spoken="Share activity with another app"
              Icon={Share}
              onPress={elsewhere.run}
            />
          </>
        )
      }
    >
      {isPrivate && !isOwner ? (
        <Text style={styles.note}>Only the route owner can send this private route to somebody else.</Text>
      ) : (
        <ShareRecipients
          recipients={recipients}
          sentUserIds={sentUserIds}
          sendingUserId={send.busyWith?.[0].id ?? null}
          onSend={send.run}
        />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  address: { marginTop: -4, color: colours.muted, fontSize: 13, textAlign: 'center' },
  note: { padding: 24, color: colours.muted, fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
