export { PlainStack as default } from '@/components/navigation/PlainStack';
