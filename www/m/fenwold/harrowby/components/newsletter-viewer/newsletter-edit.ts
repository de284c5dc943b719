/*
 * Wraps the Vue page for editing a newsletter as a view.
 */
import { viewOfComponent } from '@/lib/component-view';
import NewsletterEditPage from './NewsletterEditPage.vue';

export default viewOfComponent(NewsletterEditPage);
