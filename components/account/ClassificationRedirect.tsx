import { Redirect, useLocalSearchParams } from 'expo-router';
import { normalizeClassificationRouteSlug } from '@/lib/hills/classificationSlugs';
import { withQuery } from '@/lib/navigation/params';

/** Redirects older links to hill lists, whose pages used to be part of the account. */
export function ClassificationRedirect() {
  const slug = normalizeClassificationRouteSlug(useLocalSearchParams().slug);
  const route = slug && withQuery(`/classification/${slug}`, { from: 'hills', backLabel: 'Summit Log' });
  return <Redirect href={(route || '/account/hills') as '/account/hills'} />;
}
