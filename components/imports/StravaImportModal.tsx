import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import X from 'lucide-react-native/icons/x';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { StravaMark } from '@/components/activities/StravaMark';
import { useLeaveGuard } from '@/components/navigation/useLeaveGuard';
import { Button } from '@/components/ui/Button';
import { FullScreenModal } from '@/components/ui/FullScreenModal';
import { IconButton } from '@/components/ui/IconButton';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { useModalVisibility } from '@/components/ui/useModalVisibility';
import { getActivitiesPrivateByDefault } from '@/lib/account/privacyDefault';
import { activityTypeColor } from '@/lib/activityTypes';
import { confirm } from '@/lib/confirm';
import type { ImportedActivity } from '@/lib/imports/imported';
import { doDiscardAll, draftOf, type ReviewDraft } from '@/lib/imports/review';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { countWithNoun } from '@/lib/ui/format';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import { useAction } from '@/lib/ui/useAction';
import { AnimatedProgressFill } from './AnimatedProgressFill';
import { ReviewForm } from './ReviewForm';

const askToLeave = () =>
  confirm({
    title: 'Leave without saving?',
    message: 'Your changes to this activity will be lost.',
    yes: 'Leave without saving',
    no: 'Keep editing',
    isDestructive: true,
  });

interface Props {
  /** May grow while the review is open. */
  queue: readonly ImportedActivity[];
  onComplete: () => void;
}

/** Lets the user review newly imported activities, one by one. */
export function StravaImportModal({ queue, onComplete }: Props) {
  const isOpen = useModalVisibility(true);
  const [position, setPosition] = useState(0);
  /** What was saved for each activity. It is shown again when the user goes back. */
  const [saved, setSaved] = useState<{ [id: number]: ReviewDraft | undefined }>({});
  const [activityType, setActivityType] = useState<string | null>(null);
  const privacy = useAccountPrivacy();
  const [isChanged, setChanged] = useState(false);
  useLeaveGuard(isChanged, askToLeave, { asksWhenSessionEnds: true });
  const activity = queue[position];
  // More activities may have been imported during a long save.
  const latest = useRef(queue);
  useEffect(() => {
    latest.current = queue;
  }, [queue]);

  const many = queue.length > 1;
  const save = useAction((send: () => Promise<void>) => send(), {
    failure: { title: 'Activity not saved', message: 'Your changes are still here. Please try again.' },
  });
  const discard = useAction(
    async (ids: number[]) => {
      await doDiscardAll(ids);
      onComplete();
    },
    {
      question: (ids) => ({
        title: 'Discard all activities?',
        message: `This will move all ${countWithNoun(ids.length, 'imported activity', 'imported activities')} to the bin. They will be automatically deleted after 7 days.`,
        yes: 'Discard all',
        isDestructive: true,
      }),
      failure: {
        title: 'Some activities were not discarded',
        message: 'Please check your connection and try again.',
      },
    },
  );
  if (!activity || !isOpen) return null;

  const isBusy = save.isBusy || discard.isBusy;
  async function leave(goOn: () => void) {
    if (!isBusy && (!isChanged || (await askToLeave()))) goOn();
  }
  const close = () => leave(onComplete);
  function goTo(next: number) {
    setActivityType(saved[queue[next]?.id ?? 0]?.activityType ?? null);
    setPosition(next);
  }
  function goOn() {
    if (position + 1 < latest.current.length) goTo(position + 1);
    else onComplete();
  }
  const colour = activityTypeColor(activityType ?? activity.activityType);
  return (
    <FullScreenModal label="Review your activity" onClose={close}>
      <FontScaleLimit value={1.5}>
        <BelowStatusBar>
          <View style={styles.track}>
            <AnimatedProgressFill share={(position + 1) / queue.length} colour={colour} ms={350} />
          </View>
          <View style={styles.head}>
            <IconButton Icon={X} label="Close activity review" disabled={isBusy} onPress={close} />
            <View style={styles.titles}>
              <Text role="heading" style={styles.title}>
                Review your activity
              </Text>
              <View style={styles.source}>
                <StravaMark size={14} />
                <Text look="quiet">Via Strava{many && ` · ${position + 1} of ${queue.length}`}</Text>
              </View>
            </View>
            {many && (
              <>
                <IconButton
                  Icon={ChevronLeft}
                  label="Previous activity"
                  disabled={isBusy || position === 0}
                  onPress={() => leave(() => goTo(position - 1))}
                />
                <IconButton
                  Icon={ChevronRight}
                  label="Next activity"
                  disabled={isBusy || position === queue.length - 1}
                  onPress={() => leave(() => goTo(position + 1))}
                />
              </>
            )}
          </View>
          <ReviewForm
            key={activity.id}
            activity={activity}
            start={saved[activity.id] ?? draftOf(activity)}
            privacy={privacy}
            isBusy={isBusy}
            onType={setActivityType}
            isSaving={save.isBusy}
            save={save.run}
            onDirtyChange={setChanged}
            onSkip={() => leave(goOn)}
            onSaved={(draft) => {
              setSaved((before) => ({ ...before, [activity.id]: draft }));
              goOn();
            }}
          >
            {many && (
              <View style={styles.all}>
                <Button
                  kind="outline"
                  size="small"
                  label="Accept all"
                  spoken="Accept all imported activities"
                  disabled={isBusy}
                  onPress={close}
                  style={styles.half}
                />
                <Button
                  kind="danger"
                  size="small"
                  label="Discard all"
                  isBusy={discard.isBusy}
                  disabled={isBusy}
                  // Take the ids now: activities that arrive during the question must stay.
                  onPress={() => discard.run(queue.map(({ id }) => id))}
                  style={styles.half}
                />
              </View>
            )}
          </ReviewForm>
        </BelowStatusBar>
      </FontScaleLimit>
    </FullScreenModal>
  );
}

function BelowStatusBar({ children }: { children: ReactNode }) {
  const { top } = useSafeAreaInsets();
  return <View style={[styles.screen, { paddingTop: Math.max(12, top) }]}>{children}</View>;
}

/**
 * The default privacy of new activities. `isPrivate` is null until it is known, and `answer` can be awaited.
 */
function useAccountPrivacy() {
  const [isPrivate, setPrivate] = useState<boolean | null>(null);
  const [answer] = useState(async () => getActivitiesPrivateByDefault(await readSessionToken()));
  useEffect(() => {
    void answer.then(setPrivate);
  }, [answer]);
  return { isPrivate, answer };
}

export type AccountPrivacy = ReturnType<typeof useAccountPrivacy>;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  track: { height: 3, backgroundColor: 'rgba(255,255,255,0.08)' },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderBottomColor: CHARCOAL_BORDER,
  },
  titles: { flex: 1, gap: 2 },
  title: { color: colours.text, fontSize: 19, fontWeight: '800' },
  source: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  all: { flexDirection: 'row', gap: 10 },
  half: { flex: 1 },
});
