import { weatherOn } from '../activities/weather';
import { type App, type Core, Refusal } from '../core/http';

const HOUR_MS = 60 * 60_000;
const HOURS = 96;
const DAYS = 8;

/** Weather codes of the forecast, from fair to foul: sun, cloud, drizzle, rain. */
const CODES = [1, 3, 7, 8, 11, 12, 15];
const NIGHT_CODE = 0;
const SNOW_CODE = 24;

const rounded = (value: number) => Math.round(value * 10) / 10;

/** The made-up weather of one hour. It is the same for everybody who asks. */
function hourAt(time: Date, place: string) {
  const { warmth, foulness, bearing, strength } = weatherOn(time.toISOString().slice(0, 10), place);
  const hour = time.getUTCHours();
  const isDay = hour > 6 && hour < 20;
  const foul = Math.min(0.99, Math.max(0, foulness + 0.15 * Math.sin(hour / 2.3)));
  const temperature = warmth + 3 * Math.sin(((hour - 8) / 12) * Math.PI);
  const wind = strength + 3 * Math.sin(hour / 3);
  const code = CODES[Math.floor(foul * CODES.length)]!;
  return {
    time: time.toISOString(),
    screenTemperature: rounded(temperature),
    feelsLikeTemperature: rounded(temperature - wind / 6),
    windSpeed10m: rounded(Math.max(1, wind)),
    windDirectionFrom10m: Math.round(bearing),
    windGustSpeed10m: rounded(Math.max(2, wind * 1.6)),
    visibility: Math.round(30_000 * (1 - 0.9 * foul)),
    probOfPrecipitation: Math.round(95 * foul),
    significantWeatherCode:
      code === 1 && !isDay ? NIGHT_CODE : code > 8 && temperature < 1 ? SNOW_CODE : code,
    uvIndex: isDay ? Math.round(5 * (1 - foul)) : 0,
    screenRelativeHumidity: Math.round(60 + 38 * foul),
    mslp: Math.round(102_600 - 3400 * foul),
  };
}

export function registerWeather(app: App, { requireUser }: Core) {
  app.get('/api/mobile/weather', requireUser, (context) => {
    const [lat, lng] = [Number(context.req.query('lat')), Number(context.req.query('lng'))];
    if (!(Math.abs(lat) <= 90 && Math.abs(lng) <= 180))
      throw new Refusal(400, 'These coordinates are not valid.');
    // Rounds the position, so that nearby places have the same weather.
    const place = `${lat.toFixed(1)} ${lng.toFixed(1)}`;
    const start = Math.floor(Date.now() / HOUR_MS) * HOUR_MS;
    const hourly = Array.from({ length: HOURS }, (_, at) => hourAt(new Date(start + at * HOUR_MS), place));
    const midnight = new Date().setUTCHours(0, 0, 0, 0);
    const daily = Array.from({ length: DAYS }, (_, day) => {
      const at = (hour: number) => hourAt(new Date(midnight + (24 * day + hour) * HOUR_MS), place);
      const [noon, night] = [at(12), at(23)];
      return {
        time: new Date(midnight + 24 * day * HOUR_MS).toISOString(),
        dayMaxScreenTemperature: at(14).screenTemperature,
        nightMinScreenTemperature: at(3).screenTemperature,
        midday10MWindGust: noon.windGustSpeed10m,
        nightProbabilityOfPrecipitation: night.probOfPrecipitation,
        daySignificantWeatherCode: noon.significantWeatherCode,
      };
    });
    return context.json({
      data: { hourly, daily, modelRunDate: new Date(start).toISOString() },
      fallbackName: null,
    });
  });
}
