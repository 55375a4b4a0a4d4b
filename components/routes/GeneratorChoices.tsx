import type { LucideIcon } from 'lucide-react-native';
import Bus from 'lucide-react-native/icons/bus';
import Check from 'lucide-react-native/icons/check';
import SquareParking from 'lucide-react-native/icons/square-parking';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { PLANNER_ACTIVITY_TYPES } from '@/lib/routes/routeFigures';
import { type AutoRouteCriteria, routeGenerator } from '@/lib/routes/routeGenerator';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';

const DISTANCES_KM = [5, 8, 10, 15, 20, 30, 40, 50, 60, 80];

/** The criteria for a generated route, apart from its start and destination. */
export function GeneratorChoices() {
  const wishes = useStore(routeGenerator.state);
  const { start, destination, startSource } = wishes;
  return (
    <>
      {destination && !start && (
        <>
          <Choice
            title="Start routes from"
            field="startSource"
            value={startSource}
            options={[
              {
                value: 'parking',
                text: 'Car park',
                detail: 'Drive and park',
                Icon: SquareParking,
                colour: '#86a67b',
              },
              { value: 'bus', text: 'Bus stop', detail: 'Public transport', Icon: Bus, colour: '#36c5d8' },
            ]}
          />
          <Text style={styles.note}>
            Scarrowden compares nearby {startSource === 'bus' ? 'bus stops' : 'car parks'} and only shows
            routes reasonably close to your requested distance.
          </Text>
        </>
      )}
      <Choice
        title="Walk type"
        field="terrainPreference"
        value={wishes.terrainPreference}
        options={[
          { value: 'fell', text: 'Fell walk', detail: 'Prefer hills and summits' },
          { value: 'low-level', text: 'Flatter walk', detail: 'Prefer lower ground' },
        ]}
      />
      <Choice
        title="Route shape"
        field="mode"
        value={wishes.mode}
        options={[
          { value: 'loop', text: 'Return to start' },
          { value: 'point-to-point', text: 'Point to point', disabled: start !== null },
        ]}
      />
      <Choice
        title="Approximate distance"
        figure={`${wishes.targetDistanceKm} km`}
        field="targetDistanceKm"
        value={wishes.targetDistanceKm}
        options={DISTANCES_KM.map((value) => ({
          value,
          text: String(value),
          spoken: `${value} kilometres`,
        }))}
      />
      <Choice
        title="Activity"
        field="activityType"
        value={wishes.activityType}
        options={PLANNER_ACTIVITY_TYPES.map((value) => ({ value, text: value }))}
      />
      <Choice
        title="Path preference"
        field="routePriority"
        value={wishes.routePriority}
        options={[
          { value: 'trail', text: 'Prefer paths' },
          { value: 'balanced', text: 'Balanced' },
        ]}
      />
    </>
  );
}

interface Option<Value> {
  value: Value;
  text: string;
  detail?: string;
  spoken?: string;
  Icon?: LucideIcon;
  colour?: string;
  disabled?: boolean;
}

interface ChoiceProps<Field extends keyof AutoRouteCriteria> {
  title: string;
  /** Shown at the end of the title line. */
  figure?: string;
  field: Field;
  value: AutoRouteCriteria[Field];
  options: Option<AutoRouteCriteria[Field]>[];
}

function Choice<Field extends keyof AutoRouteCriteria>(props: ChoiceProps<Field>) {
  const { title, figure, field, value, options } = props;
  const isPair = options.length === 2;
  return (
    <Section isField title={title} action={figure && <Text style={styles.figure}>{figure}</Text>}>
      <View role="radiogroup" aria-label={title} style={styles.options}>
        {options.map(({ value: own, text, detail, spoken, Icon, colour = colours.leaf, disabled }) => {
          const isChosen = own === value;
          return (
            <Press
              key={text}
              role="radio"
              aria-checked={isChosen}
              aria-label={spoken ?? text}
              disabled={disabled}
              onPress={() => routeGenerator.choose({ [field]: own })}
              style={[
                styles.option,
                isPair && styles.wide,
                isChosen && {
                  borderColor: withOpacity(colour, 0.6),
                  backgroundColor: withOpacity(colour, 0.13),
                },
              ]}
            >
              {Icon && <Icon size={20} color={isChosen ? colour : colours.muted} />}
              <View style={styles.optionTexts}>
                <Text style={[styles.optionText, isChosen && { color: colour }]}>{text}</Text>
                {detail !== undefined && <Text look="tiny">{detail}</Text>}
              </View>
              {isChosen && isPair && <Check size={16} color={colour} />}
            </Press>
          );
        })}
      </View>
    </Section>
  );
}

const styles = StyleSheet.create({
  note: { marginTop: -6, color: colours.muted, fontSize: 13, lineHeight: 18 },
  figure: { color: colours.text, fontSize: 20, fontWeight: '800' },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  option: {
    minWidth: 54,
    minHeight: 44,
    flexGrow: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 13,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.12)',
  },
  wide: { flexBasis: '45%', justifyContent: 'flex-start' },
  optionTexts: { flexShrink: 1 },
  optionText: { color: colours.soft, fontSize: 15, fontWeight: '700' },
});
