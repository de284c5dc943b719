export { default } from '@/corvex/components/help/views/help.view';
