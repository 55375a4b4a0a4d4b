export interface RegionGuideContent {
  name: string;
  subtitle: string;
  highlights: RegionGuideHighlight[];
  about: string[];
  quote: string;
  quoteAuthor: string;
  legacyTitle: string;
  legacyCards: RegionGuideLegacyCard[];
  routes: RegionGuideRoute[];
}

interface RegionGuideHighlight {
  label: string;
  value: string;
}

interface RegionGuideLegacyCard {
  title: string;
  sub: string;
  body: string;
}

interface RegionGuideRoute {
  name: string;
  distance: string;
  ascent: string;
  grade: keyof typeof GRADES;
  gradeColor: string;
  desc: string;
}

const GRADES = {
  Easy: '#4ade80',
  Moderate: '#f59e0b',
  Challenging: '#fb923c',
  Strenuous: '#f87171',
  Expert: '#dc2626',
};

interface Written extends Omit<RegionGuideContent, 'highlights' | 'legacyCards' | 'routes'> {
  highlights: [label: string, value: string][];
  legacyCards: [title: string, sub: string, body: string][];
  routes: [name: string, km: number, ascent: string, grade: keyof typeof GRADES, desc: string][];
}

/** Expands the short form in which the guides are written. */
export const regionGuide = ({ highlights, legacyCards, routes, ...texts }: Written): RegionGuideContent => ({
  ...texts,
  highlights: highlights.map(([label, value]) => ({ label, value })),
  legacyCards: legacyCards.map(([title, sub, body]) => ({ title, sub, body })),
  routes: routes.map(([name, km, ascent, grade, desc]) => ({
    name,
    distance: `${km} km`,
    ascent: `${ascent}m`,
    grade,
    gradeColor: GRADES[grade],
    desc,
  })),
});
