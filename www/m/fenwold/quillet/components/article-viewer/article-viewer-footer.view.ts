import type { Action, Actions } from '@/fenwold/quillet/triage';
import { Footer, FooterBtn } from '@/fenwold/quillet/components/footer/footer.view';

/** The actions of the document's state, each on the side where the list has it. */
export default class ArticleViewerFooter extends Footer<{ actions: Actions; act(action: Action): void }> {
  buildLeftButton(): void {
    this.buildButton('left', this.options.actions.left);
  }

  buildRightButton(): void {
    this.buildButton('right', this.options.actions.right);
  }

  private buildButton(region: string, action?: Action): void {
    if (!action) return;
    const { label, icon, cls: color } = action;
    this.showChildView(
      region,
      new FooterBtn({ label, icon, color, callbackFunction: () => this.options.act(action) }),
    );
  }
}
