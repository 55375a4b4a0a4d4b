export { ClassificationRedirect as default } from '@/components/account/ClassificationRedirect';
