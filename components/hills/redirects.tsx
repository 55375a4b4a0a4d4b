import { Redirect, useLocalSearchParams } from 'expo-router';
import { normalizeClassificationRouteSlug } from '@/lib/hills/classificationSlugs';

/** `/classifications` leads to all hill lists. */
export const ClassificationsRedirect = () => <Redirect href="/fells?view=classification" />;

/** `/regions` leads to all regions. */
export const RegionsRedirect = () => <Redirect href="/fells?view=region" />;

/** Keeps old links to a hill list working. */
export function ClassificationCollectionRedirect() {
  const slug = normalizeClassificationRouteSlug(useLocalSearchParams().slug);
  return slug ? <Redirect href={`/classification/${slug}`} /> : <ClassificationsRedirect />;
}
