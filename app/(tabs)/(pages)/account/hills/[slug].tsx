export { HillListRedirect as default } from '@/components/account/HillListRedirect';
