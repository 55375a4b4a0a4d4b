import { StyleSheet, View } from 'react-native';
import { Segments } from '@/components/ui/Segments';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_BORDER, colours } from '@/lib/ui/theme';
import {
  daysAhead,
  getDataPoint,
  todayHours,
  tomorrowHours,
  type WeatherForecast,
  type WeatherTab,
} from '@/lib/weather/forecast';
import { DayView } from './DayView';
import { HourlyView } from './HourlyView';
import { WeeklyView } from './WeeklyView';

const ROWS: { key: WeatherTab; label: string; spoken?: string }[][] = [
  [
    { key: 'today', label: 'Today' },
    { key: 'today-hourly', label: 'Hour by Hour', spoken: 'Today, hour by hour' },
  ],
  [
    { key: 'tomorrow', label: 'Tomorrow' },
    { key: 'tomorrow-hourly', label: 'Hour by Hour', spoken: 'Tomorrow, hour by hour' },
  ],
  [{ key: 'weekly', label: 'The Week Ahead' }],
];

interface Props {
  weather: WeatherForecast;
  activeTab: WeatherTab;
  setActiveTab: (tab: WeatherTab) => void;
  now: number;
}

export function WeatherContent({ weather, activeTab, setActiveTab, now }: Props) {
  return (
    <>
      <View style={styles.tabs}>
        {ROWS.map((tabs) => (
          <Segments key={tabs[0]!.key} options={tabs} chosen={activeTab} onChoose={setActiveTab} />
        ))}
      </View>
      <ActiveView weather={weather} activeTab={activeTab} now={now} />
      <Text style={styles.note}>
        Local point forecasts are guidance, not a substitute for the regional mountain outlook, official
        warnings or conditions observed on the hill.
      </Text>
    </>
  );
}

function ActiveView({ weather, activeTab, now }: Omit<Props, 'setActiveTab'>) {
  if (activeTab === 'weekly') return <WeeklyView days={daysAhead(weather, now)} />;
  if (activeTab === 'today-hourly') return <HourlyView isToday hours={todayHours(weather, now)} />;
  if (activeTab === 'tomorrow-hourly') {
    return <HourlyView isToday={false} hours={tomorrowHours(weather, now)} />;
  }
  const hour = getDataPoint(weather, activeTab, now);
  if (!hour) return <Text style={styles.none}>No data available.</Text>;
  return <DayView hour={hour} isToday={activeTab === 'today'} modelRunDate={weather.modelRunDate} />;
}

const styles = StyleSheet.create({
  tabs: { gap: 6 },
  none: { color: colours.muted, fontSize: 15, fontStyle: 'italic' },
  note: {
    paddingTop: 14,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
    color: colours.muted,
    fontSize: 14,
    lineHeight: 20,
    fontStyle: 'italic',
  },
});
