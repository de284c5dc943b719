import ConceptSelectionView, {
  type ConceptSelectionOptions,
} from '@/corvex/components/mod-nlyz/conceptSelection.view';
import { t } from '@/lib/i18n';
import Dialog from '@/ui/Dialog/Dialog.view';

/** The kit's dialogs and the classic ones share one stack, so it opens above the form in either kind of page. */
export default function mountConceptSelection(options: ConceptSelectionOptions): Dialog {
  const title = t('main:widget.nlyz.crit-title');
  return new Dialog({
    title,
    childView: new ConceptSelectionView({ ...options, title }),
    confirmLabel: t('main:dialog.choose'),
    maxWidth: 760,
  });
}
