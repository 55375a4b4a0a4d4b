export { MapScreen as default } from '@/components/maps/MapScreen';
