import HeartPulse from 'lucide-react-native/icons/heart-pulse';
import { StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { Notice } from '@/components/ui/Notice';
import { Segments } from '@/components/ui/Segments';
import { TextField } from '@/components/ui/TextField';
import { readPhysicalInfo } from '@/lib/settings/forms';
import { dialog } from '@/platform/dialog';
import { SaveButton } from './SaveButton';
import { SectionPage } from './SectionPage';
import { useSettingsForm } from './settingsForm';

const SEXES = ['male', 'female', 'other'].map((key) => ({
  key,
  label: key[0]!.toUpperCase() + key.slice(1),
}));

export function PhysicalSection() {
  const { settings, edit, save } = useSettingsForm();

  function savePhysicalInfo() {
    const { body, problem } = readPhysicalInfo(settings);
    if (problem) void dialog.tell(problem.title, problem.message);
    else void save(body);
  }

  return (
    <SectionPage
      footer={
        <SaveButton
          label="Save Physical Info"
          spoken="Save physical information"
          onPress={savePhysicalInfo}
        />
      }
    >
      <Notice
        Icon={HeartPulse}
        text="Your physical stats personalise calorie estimates. This information is private and never shared."
      />
      <Card>
        <View style={styles.row}>
          <View style={styles.half}>
            <TextField
              label="Weight"
              labelUnit="(kg)"
              spoken="Weight in kilograms"
              placeholder="e.g. 75"
              inputMode="decimal"
              maxLength={6}
              value={settings.weightKg}
              onChangeText={(weightKg) => edit({ weightKg })}
            />
          </View>
          <View style={styles.half}>
            <TextField
              label="Height"
              labelUnit="(cm)"
              spoken="Height in centimetres"
              placeholder="e.g. 178"
              inputMode="decimal"
              maxLength={6}
              value={settings.heightCm}
              onChangeText={(heightCm) => edit({ heightCm })}
            />
          </View>
        </View>
        <TextField
          label="Age"
          placeholder="e.g. 34"
          inputMode="numeric"
          maxLength={3}
          value={settings.age}
          onChangeText={(age) => edit({ age })}
        />
        <FieldLabel text="Biological sex" />
        <Segments
          setting="Biological sex"
          options={SEXES}
          chosen={settings.gender}
          onChoose={(gender) => edit({ gender })}
        />
      </Card>
    </SectionPage>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1 },
});
