export { RegionsRedirect as default } from '@/components/hills/redirects';
