import { withOpacity } from '@/lib/ui/colour';
import {
  classificationDisplayLabel,
  classificationLabelColor,
  type FellBadgeStyle,
  primaryFellClassification,
} from './classifications';

const NEUTRAL: FellBadgeStyle = {
  bg: 'rgba(71,85,105,0.15)',
  text: '#94a3b8',
  border: 'rgba(71,85,105,0.42)',
};

/** The colours of a hill's card or marker, taken from its most important hill list. */
export function fellBadgeColor(hill: unknown): FellBadgeStyle {
  const list = primaryFellClassification(hill);
  const colour = list ? classificationLabelColor(list) : NEUTRAL.text;
  return colour === NEUTRAL.text
    ? NEUTRAL
    : { bg: withOpacity(colour, 0.18), text: colour, border: withOpacity(colour, 0.52) };
}

/** The label of the hill's most important list. */
export function routeFellLabel(hill: unknown): string {
  const list = primaryFellClassification(hill);
  return list ? classificationDisplayLabel(list) : 'Summit';
}
