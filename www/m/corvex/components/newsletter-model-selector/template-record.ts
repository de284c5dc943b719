import type { Permissions } from '@/corvex/helpers/newsletter-model';
import type { Id } from '@/lib/mvc';

/** What a card shows of a template, under the server's names. */
export interface TemplateRecord {
  id?: Id;
  name: string;
  created_from?: string;
  version?: string;
  permissions?: Permissions;
  usageCount?: number;
}
