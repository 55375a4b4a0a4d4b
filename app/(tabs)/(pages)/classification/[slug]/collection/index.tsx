export { ClassificationCollectionRedirect as default } from '@/components/hills/redirects';
