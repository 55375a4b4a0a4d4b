export { ClassificationsRedirect as default } from '@/components/hills/redirects';
