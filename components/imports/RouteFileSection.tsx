import ChevronRight from 'lucide-react-native/icons/chevron-right';
import FilePlus from 'lucide-react-native/icons/file-plus';
import FileText from 'lucide-react-native/icons/file-text';
import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { StravaMark } from '@/components/activities/StravaMark';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import type { JournalForm } from '@/lib/imports/journalForm';
import { loadStravaLink } from '@/lib/imports/stravaLink';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { useLoad } from '@/lib/ui/useLoad';
import { dialog } from '@/platform/dialog';
import { documents } from '@/platform/documents';
import { navigation } from '@/platform/navigation';

interface Props {
  form: JournalForm;
  /** Opens the list of the user's activities on Strava. */
  onOpenStrava: () => void;
}

/** A recording from another device. With it, the entry is saved as an activity. */
export function RouteFileSection({ form, onOpenStrava }: Props) {
  const { files, isLocked } = useStore(form.file.store);
  const add = useAction(
    async () => {
      const refused = await form.file.choose(() => documents.pick());
      form.followFile();
      if (refused?.unsuitable.length) {
        await dialog.tell('Unsupported file', 'Choose a GPX, TCX, FIT or ZIP activity file.');
      } else if (refused?.tooLarge.length) {
        await dialog.tell('Activity file is too large', 'Choose a file that is 50 MB or smaller.');
      }
    },
    {
      failure: {
        title: 'Activity file unavailable',
        message: 'Could not open the file picker. Please try again.',
      },
      skipsAlertOnceClosed: true,
    },
  );
  const [file] = files;
  return (
    <Section isField title="Recorded route (optional)">
      {file ? (
        <View style={styles.row}>
          <FileText size={24} color={colours.leaf} />
          <Texts title={file.name ?? 'Activity file'} text="This will be saved as a verified activity" />
          <IconButton
            Icon={X}
            label="Remove route file"
            disabled={isLocked}
            onPress={() => {
              form.file.remove(file.uri);
              form.followFile();
            }}
          />
        </View>
      ) : (
        <Press
          aria-label="Add recorded route file"
          aria-busy={add.isBusy}
          disabled={isLocked || add.isBusy}
          onPress={add.run}
          style={[styles.row, styles.empty]}
        >
          <FilePlus size={24} color={colours.leaf} />
          <Texts title="Add a GPX, TCX, FIT or ZIP file" text="Leave empty to post a journal entry" />
        </Press>
      )}
      <StravaRow onOpen={onOpenStrava} />
    </Section>
  );
}

/** Leads to Strava, if the account is connected or can be. */
function StravaRow({ onOpen }: { onOpen: () => void }) {
  const { value, isLoading } = useLoad('strava', loadStravaLink, { reloadOnFocus: () => true });
  // Keep the space free, so that the form below doesn't jump when the answer arrives.
  if (isLoading) return <View style={styles.place} />;
  if (!value || (!value.connected && !value.available)) return null;
  const [title, text, hint] = value.connected
    ? ['Choose from Strava', 'Pick a recent activity', 'Choose a recent activity to import']
    : ['Connect Strava', 'Available for your account', 'Opens Connected Apps in settings'];
  return (
    <Press
      aria-label={title}
      accessibilityHint={hint}
      onPress={value.connected ? onOpen : () => navigation.push('/settings')}
      style={styles.row}
    >
      <StravaMark size={24} />
      <Texts title={title!} text={text!} />
      <ChevronRight size={18} color={colours.muted} />
    </Press>
  );
}

const Texts = ({ title, text }: { title: string; text: ReactNode }) => (
  <View style={styles.texts}>
    <Text numberOfLines={2} style={styles.title}>
      {title}
    </Text>
    <Text look="note">{text}</Text>
  </View>
);

const ROW_HEIGHT = 64;

const styles = StyleSheet.create({
  place: { height: ROW_HEIGHT },
  row: {
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingLeft: 16,
    paddingRight: 10,
    paddingVertical: 10,
    borderRadius: 16,
    backgroundColor: CHARCOAL_CARD,
  },
  empty: {
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderColor: colours.faint,
    backgroundColor: 'transparent',
  },
  texts: { flex: 1, gap: 2 },
  title: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
