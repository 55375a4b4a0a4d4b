import type { ComponentType } from 'react';
import { ElevationSection } from '../charts/ElevationSection';
import { HeartRateSection } from '../charts/HeartRateSection';
import { SplitsSection } from '../charts/SplitsSection';
import { ZonesSection } from '../charts/ZonesSection';
import type { PageProps } from '../useActivityPage';
import { CommunitySection } from './CommunitySection';
import { CompanionsSection } from './CompanionsSection';
import { AdvancedSection, StatsSection } from './FigureSections';
import { ForecastSection } from './ForecastSection';
import { PeaksSection, VisitedSection } from './HillSections';
import { JournalSection } from './JournalSection';
import { MediaSection } from './MediaSection';
import { PersonalBest } from './PersonalBest';
import { WeatherSection } from './WeatherSection';

export interface SectionProps extends PageProps {
  onViewPhoto: (index: number) => void;
}

/** The sections of the page, from top to bottom. Each renders nothing when it has no data. */
export const SECTIONS: [name: string, Section: ComponentType<SectionProps>][] = [
  ['forecast', ForecastSection],
  ['best', PersonalBest],
  ['journal', JournalSection],
  ['media', MediaSection],
  ['peaks', PeaksSection],
  ['visited', VisitedSection],
  ['companions', CompanionsSection],
  ['community', CommunitySection],
  ['stats', StatsSection],
  ['weather', WeatherSection],
  ['splits', SplitsSection],
  ['elevation', ElevationSection],
  ['heartRate', HeartRateSection],
  ['zones', ZonesSection],
  ['advanced', AdvancedSection],
];
