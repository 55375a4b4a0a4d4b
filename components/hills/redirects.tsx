import { Redirect, useLocalSearchParams } from 'expo-router';
import { normalizeClassificationRouteSlug } from '@/lib/hills/classificationSlugs';

/** The short address of all hill lists. */
export const ClassificationsRedirect = () => <Redirect href="/fells?view=classification" />;

/** The short address of all regions. */
export const RegionsRedirect = () => <Redirect href="/fells?view=region" />;

/** Older links to a hill list. */
export function ClassificationCollectionRedirect() {
  const slug = normalizeClassificationRouteSlug(useLocalSearchParams().slug);
  return slug ? <Redirect href={`/classification/${slug}`} /> : <ClassificationsRedirect />;
}
