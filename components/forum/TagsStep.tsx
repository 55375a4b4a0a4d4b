import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import Send from 'lucide-react-native/icons/send-horizontal';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { ClassificationPill } from '@/components/hills/ClassificationPill';
import { HillPicker } from '@/components/hills/HillPicker';
import { Button } from '@/components/ui/Button';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { IconButton } from '@/components/ui/IconButton';
import { Section } from '@/components/ui/Section';
import { TextField } from '@/components/ui/TextField';
import { FORUM_NATIONAL_PARKS, type PostDraft, searchForumFells } from '@/lib/forum/newPost';

interface Props {
  draft: PostDraft;
  onChange: (part: Partial<PostDraft>) => void;
  isPublishing: boolean;
  onBack: () => void;
  onPublish: () => void;
}

export function TagsStep({ draft, onChange, isPublishing, onBack, onPublish }: Props) {
  const { fells, nationalPark, area } = draft;
  return (
    <>
      <Section isField title="Link Fells (optional)">
        {fells.length > 0 && (
          <View style={styles.fells}>
            {fells.map((fell) => (
              <View key={fell.id} style={styles.fell}>
                <View>
                  <ClassificationPill fell={fell} size="sm" color={fell.list.colour} />
                </View>
                <IconButton
                  Icon={X}
                  size={16}
                  label={`Remove ${fell.name}`}
                  onPress={() => onChange({ fells: fells.filter(({ id }) => id !== fell.id) })}
                />
              </View>
            ))}
          </View>
        )}
        <HillPicker
          ask={searchForumFells}
          idOf={({ id }) => String(id)}
          without={fells.map(({ id }) => String(id))}
          rowLabel={(name) => `Link ${name}`}
          onPick={(fell) => onChange({ fells: [...fells, fell] })}
        />
      </Section>
      <Section isField title="National Park (optional)">
        <ChipRow wraps label="National park">
          {FORUM_NATIONAL_PARKS.map((park) => (
            <Chip
              key={park}
              label={park}
              isOn={park === nationalPark}
              onPress={() => onChange({ nationalPark: park === nationalPark ? '' : park })}
            />
          ))}
        </ChipRow>
      </Section>
      <TextField
        label="Area / District (optional)"
        spoken="Area or district"
        placeholder="e.g. Central Fells, Borrowdale…"
        maxLength={200}
        value={area}
        onChangeText={(value) => onChange({ area: value })}
      />
      <View style={styles.buttons}>
        <Button kind="outline" Icon={ArrowLeft} label="Back" onPress={onBack} />
        <Button
          Icon={Send}
          label={isPublishing ? 'Posting…' : 'Publish Post'}
          spoken="Publish forum post"
          isBusy={isPublishing}
          onPress={onPublish}
          style={styles.publish}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  fells: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 4 },
  fell: { flexDirection: 'row', alignItems: 'center' },
  buttons: { flexDirection: 'row', gap: 10 },
  publish: { flex: 1 },
});
