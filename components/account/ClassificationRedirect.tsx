import { Redirect, useLocalSearchParams } from 'expo-router';
import { normalizeClassificationRouteSlug } from '@/lib/hills/classificationSlugs';
import { withQuery } from '@/lib/navigation/params';

/** Older links name a hill list below the account: its page has moved. */
export function ClassificationRedirect() {
  const slug = normalizeClassificationRouteSlug(useLocalSearchParams().slug);
  const route = slug && withQuery(`/classification/${slug}`, { from: 'hills', backLabel: 'Summit Log' });
  return <Redirect href={(route || '/account/hills') as '/account/hills'} />;
}
