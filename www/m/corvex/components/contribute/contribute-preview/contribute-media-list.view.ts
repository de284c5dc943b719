export { default } from '@/corvex/components/media-list/views/media-list.view';
