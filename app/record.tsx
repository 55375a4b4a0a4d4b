export { RecordScreen as default } from '@/components/recording/RecordScreen';
