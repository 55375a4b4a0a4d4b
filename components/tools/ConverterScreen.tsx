import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { Chip, ChipRow } from '@/components/ui/Chip';
import { FormScroll } from '@/components/ui/FormScroll';
import { IconButton } from '@/components/ui/IconButton';
import { PageHeader } from '@/components/ui/PageHeader';
import { Rows } from '@/components/ui/Rows';
import { Section } from '@/components/ui/Section';
import { FontScaleLimit, Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { convertText, QUICK_REFERENCE, UNIT_CONVERSIONS } from '@/lib/tools/converter';
import { createKeptState, useKeptState } from '@/lib/ui/keptState';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

const EMPTY = { upper: '', lower: '' };

const keptConversion = createKeptState(UNIT_CONVERSIONS[0]!);
const keptSwap = createKeptState(false);
const keptTexts = createKeptState(EMPTY);

export function ConverterScreen() {
  const [conversion, setConversion] = useKeptState(keptConversion);
  const [isSwapped, setSwapped] = useKeptState(keptSwap);
  const [texts, setTexts] = useKeptState(keptTexts);

  const { key, label, unitA, unitB, toA, toB } = conversion;
  const upper = isSwapped ? { unit: unitB, convert: toA } : { unit: unitA, convert: toB };
  const lower = isSwapped ? { unit: unitA, convert: toB } : { unit: unitB, convert: toA };

  function choose(row: typeof conversion) {
    setConversion(row);
    setSwapped(false);
    setTexts(EMPTY);
  }
  function swap() {
    setSwapped(!isSwapped);
    setTexts({ upper: texts.lower, lower: texts.upper });
  }

  return (
    <FontScaleLimit value={1.5}>
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <PageHeader
          icon={<ArrowUpDown size={20} color={colours.leaf} />}
          title="Unit Converter"
          backLabel="Back"
          onBack={() => navigation.back('/(tabs)/profile')}
        />
        <FormScroll contentContainerStyle={styles.content}>
          <ChipRow wraps label="What to convert">
            {UNIT_CONVERSIONS.map((row) => (
              <Chip key={row.key} label={row.label} isOn={row === conversion} onPress={() => choose(row)} />
            ))}
          </ChipRow>
          <Card title={label} isCapital>
            <UnitField
              unit={upper.unit}
              value={texts.upper}
              onChange={(text) => setTexts({ upper: text, lower: convertText(text, upper.convert) })}
            />
            <IconButton
              Icon={ArrowUpDown}
              label={`Swap ${upper.unit} and ${lower.unit}`}
              colour={colours.leaf}
              onPress={swap}
              style={styles.swap}
            />
            <UnitField
              unit={lower.unit}
              value={texts.lower}
              placeholder={key === 'temperature' ? '32' : '0'}
              onChange={(text) => setTexts({ upper: convertText(text, lower.convert), lower: text })}
            />
          </Card>
          <Section title="Hiker Quick Reference">
            <Rows role="list">
              {QUICK_REFERENCE.map((row) => (
                <View key={row.label} role="listitem" style={styles.row}>
                  <Text style={styles.label}>{row.label}</Text>
                  <Text style={styles.equivalent}>= {row.a}</Text>
                </View>
              ))}
            </Rows>
          </Section>
        </FormScroll>
      </KeyboardAvoidingView>
    </FontScaleLimit>
  );
}

interface FieldProps {
  unit: string;
  value: string;
  placeholder?: string;
  onChange: (text: string) => void;
}

const UnitField = ({ unit, value, placeholder = '0', onChange }: FieldProps) => (
  <TextField
    label={unit}
    spoken={`${unit} value`}
    unit={unit}
    placeholder={placeholder}
    hasMinus
    value={value}
    onChangeText={onChange}
  />
);

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { gap: 22, padding: 16, paddingBottom: 40 },
  swap: { alignSelf: 'center', marginBottom: -18, borderRadius: 24, backgroundColor: CHARCOAL_ELEVATED },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 8 },
  label: { flex: 1, color: colours.text, fontSize: 15 },
  equivalent: { color: colours.leaf, fontSize: 15, fontWeight: '700' },
});
