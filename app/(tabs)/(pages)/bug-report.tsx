export { NotBuiltYet as default } from '@/components/ui/NotBuiltYet';
