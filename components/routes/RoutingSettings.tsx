import Check from 'lucide-react-native/icons/check';
import RouteIcon from 'lucide-react-native/icons/route';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import Wind from 'lucide-react-native/icons/wind';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ACTIVITY_TYPE_ICONS } from '@/components/activities/activityTypeIcons';
import { FieldLabel } from '@/components/ui/FieldLabel';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { ACTIVITY_TYPE_META, ROUTING_ACTIVITY_TYPE_KEYS } from '@/lib/activityTypes';
import type { RoutePriority } from '@/lib/routes/plannerState';
import { plannerState } from '@/lib/routes/plannerState';
import { normalizePlannerActivityType } from '@/lib/routes/routeFigures';
import { routePlanner } from '@/lib/routes/routePlanner';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { PlannerSection } from './PlannerSection';
import { SafetyDialog } from './SafetyDialog';

const PRIORITIES: { value: RoutePriority; label: string; line: string; colour: string; isRisky?: true }[] = [
  { value: 'trail', label: 'Paths', line: 'Prefer trails', colour: '#10b981' },
  { value: 'balanced', label: 'Balanced', line: 'Paths + roads', colour: colours.leaf },
  { value: 'shortest', label: 'Shortest', line: 'Any surface', colour: '#ef4444', isRisky: true },
];

const RISKS = [
  'This mode routes by distance only — it ignores path quality, surface type, and land access rights.',
  'The route may cross private land, exposed ridgelines, or very steep inclines that are dangerous without the correct experience and equipment.',
  'Always research your route thoroughly and verify land access rights before setting off.',
  'Check the weather forecast before every outing. Conditions in the mountains can change rapidly.',
];

interface Props {
  /** The user has already accepted the warning, so it isn't shown again. */
  isRiskAccepted: boolean;
  onRiskAccepted: () => void;
}

export function RoutingSettings({ isRiskAccepted, onRiskAccepted }: Props) {
  const activityType = useStore(plannerState, (planner) => planner.activityType);
  const routePriority = useStore(plannerState, (planner) => planner.routePriority);
  const [isWarning, setWarning] = useState(false);

  function choose({ value, isRisky }: (typeof PRIORITIES)[number]) {
    if (isRisky && routePriority !== value && !isRiskAccepted) setWarning(true);
    else routePlanner.setRoutePriority(value);
  }

  return (
    <PlannerSection title="ROUTING SETTINGS" help="How should this route feel?">
      <FieldLabel text="Activity" />
      <View role="radiogroup" aria-label="Activity" style={styles.pills}>
        {ROUTING_ACTIVITY_TYPE_KEYS.map((key) => {
          const { label, color } = ACTIVITY_TYPE_META[key];
          // Otherwise, it would have the same icon as "Dog Walk" beside it.
          const Icon = key === 'canicross' ? Wind : ACTIVITY_TYPE_ICONS[key];
          const isChosen = activityType === label;
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={isChosen}
              aria-label={`${label} routing profile`}
              onPress={() => routePlanner.setActivityType(normalizePlannerActivityType(key))}
              style={[
                styles.pill,
                isChosen && {
                  backgroundColor: withOpacity(color, 0.1),
                  borderColor: withOpacity(color, 0.53),
                },
              ]}
            >
              <Icon size={17} color={isChosen ? color : colours.muted} />
              <Text numberOfLines={1} style={[styles.pillText, isChosen && { color }]}>
                {label}
              </Text>
              {isChosen && <Check size={15} color={color} />}
            </Press>
          );
        })}
      </View>
      <FieldLabel text="Path preference" />
      <View role="radiogroup" aria-label="Path preference" style={styles.options}>
        {PRIORITIES.map((priority) => (
          <Priority
            key={priority.value}
            {...priority}
            isChosen={routePriority === priority.value}
            onPress={() => choose(priority)}
          />
        ))}
      </View>
      <SafetyDialog
        visible={isWarning}
        title="Shortest Distance"
        subtitle="Important Safety Information"
        checkboxLabel="I have read and understand the risks of using the Shortest Distance route planner"
        confirmLabel="Confirm"
        onConfirm={() => {
          onRiskAccepted();
          routePlanner.setRoutePriority('shortest');
        }}
        onClose={() => setWarning(false)}
      >
        {RISKS.map((risk, i) => (
          <View key={risk} style={styles.risk}>
            <View style={styles.riskNumber}>
              <Text maxFontSizeMultiplier={1} style={styles.riskNumberText}>
                {i + 1}
              </Text>
            </View>
            <Text style={styles.riskText}>{risk}</Text>
          </View>
        ))}
      </SafetyDialog>
    </PlannerSection>
  );
}

interface PriorityProps {
  label: string;
  line: string;
  colour: string;
  isRisky?: boolean;
  isChosen: boolean;
  onPress: () => void;
}

function Priority({ label, line, colour, isRisky, isChosen, onPress }: PriorityProps) {
  const Icon = isRisky ? TriangleAlert : isChosen ? Check : RouteIcon;
  return (
    <Press
      role="radio"
      aria-checked={isChosen}
      aria-label={`${label}: ${line}`}
      onPress={onPress}
      style={[
        styles.option,
        isChosen && { backgroundColor: withOpacity(colour, 0.1), borderColor: withOpacity(colour, 0.46) },
      ]}
    >
      <Icon size={18} color={isChosen ? colour : colours.muted} />
      <View style={styles.optionTexts}>
        <Text look="item" style={isChosen && { color: colour }}>
          {label}
        </Text>
        <Text look="small" style={isChosen && { color: withOpacity(colour, 0.82) }}>
          {line}
        </Text>
      </View>
      <View style={[styles.radio, isChosen && { borderColor: colour }]}>
        {isChosen && <View style={[styles.radioDot, { backgroundColor: colour }]} />}
      </View>
    </Press>
  );
}

const BORDER = 'rgba(255,255,255,0.1)';

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pill: {
    flexGrow: 1,
    flexBasis: '45%',
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: BORDER,
  },
  pillText: { flex: 1, color: colours.soft, fontSize: 14, fontWeight: '600' },
  options: { gap: 8 },
  option: {
    minHeight: 54,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: BORDER,
  },
  optionTexts: { flex: 1 },
  radio: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 2,
    borderColor: colours.faint,
    alignItems: 'center',
    justifyContent: 'center',
  },
  radioDot: { width: 10, height: 10, borderRadius: 5 },
  risk: { flexDirection: 'row', gap: 10 },
  riskNumber: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#ef4444',
  },
  riskNumberText: { color: colours.white, fontSize: 12, fontWeight: '800' },
  riskText: { flex: 1, color: colours.soft, fontSize: 14, lineHeight: 20 },
});
