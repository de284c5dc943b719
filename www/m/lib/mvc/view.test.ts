/*
 * Exercises the view classes against a real DOM: each test renders a view, acts on its element or
 * its collection, then reads the markup, the events or the focus that result. `TopicView` is both
 * the subject of the first test and the item view of the two list tests, so a change to its markup
 * or label reaches all three.
 */
import { describe, expect, it, vi } from 'vitest';
import { html } from '@/lib/html';
import { CollectionView, InPlaceRegion, View, type ViewOptions } from '@/lib/mvc';
import { Collection, Model } from 'backbone';

interface TopicOptions {
  label: string;
}
class Topic extends Model<{ name: string }> {}
class TopicView extends View<TopicOptions, Topic> {
  /**
   * `declare` emits no field, which could otherwise overwrite with undefined, after the base
   * constructor returns, what `preinitialize` has set.
   */
  declare private opened: boolean;
  preinitialize() {
    this.opened = false;
  }
  className() {
    return 'topic';
  }
  regions() {
    return { menu: '.js-menu' };
  }
  events() {
    return { 'click .js-open': 'onClickOpen' };
  }
  template() {
    return html`<h3>${this.model.get('name')}</h3>
      <button class="js-open">${this.options.label}</button>
      <div class="js-menu"></div>`;
  }
  /**
   * The first click turns false into true, and listeners get the new state, not the old one.
   */
  onClickOpen() {
    this.opened = !this.opened;
    this.triggerMethod('open:topic', this.opened);
  }
}

describe('views', () => {
  it('draw outside text as text, hear clicks and call their own hook for an event', () => {
    const view = new TopicView({ label: 'Open', model: new Topic({ name: '<img src=x onerror=alert(1)>' }) });
    const heard = vi.fn();
    view.on('open:topic', heard);
    document.body.append(view.render().el);
    expect(view.el.querySelector('img')).toBeNull();
    expect(view.el.querySelector('h3')!.textContent).toBe('<img src=x onerror=alert(1)>');
    view.el.querySelector('button')!.click();
    expect(heard).toHaveBeenCalledWith(true);
  });

  it('take over an element in place, and leave it there', () => {
    class Host extends View {
      template() {
        return html`<p>before</p>
          <section><b>kept</b></section>
          <p>after</p>`;
      }
    }
    const host = new Host().render();
    const section = host.el.querySelector('section')!;
    // Without a template, rendering leaves the content of the section alone.
    const widget = new View<ViewOptions>({ el: section, template: false });
    host.addRegion('widget', new InPlaceRegion({ el: section })).show(widget);
    const parts = Array.from(host.el.children, (child) => child.outerHTML);
    expect(parts).toEqual(['<p>before</p>', '<section><b>kept</b></section>', '<p>after</p>']);
    host.destroy();
    // Destroying the host also destroys the view shown in its region.
    expect(widget.isDestroyed()).toBe(true);
  });

  it('list one view for each model', () => {
    class Topics extends CollectionView<object, Topic> {
      static childView = TopicView;
      /**
       * Both parameters must be declared: `CollectionView` checks the function's `length` and
       * passes the index only from two upwards.
       */
      childViewOptions(_model: Topic, index: number) {
        return { label: `${index}` };
      }
    }
    const topics = new Collection<Topic>([new Topic({ name: 'a' }), new Topic({ name: 'b' })]);
    const buttons = [...new Topics({ collection: topics }).render().el.querySelectorAll('.topic button')];
    expect(buttons.map(({ textContent }) => textContent)).toEqual(['0', '1']);
  });

  it('leave the focus where it is when another item of the list goes', () => {
    class Topics extends CollectionView<object, Topic> {
      static childView = TopicView;
    }
    const collection = new Collection<Topic>([new Topic({ name: 'a' }), new Topic({ name: 'b' })]);
    const list = new Topics({ collection }).render();
    // An element takes the focus only while it is in the document.
    document.body.append(list.el);
    const last = [...list.el.querySelectorAll('button')].at(-1)!;
    last.focus();
    // Removes 'a', so the focused button of 'b' must survive the list's update.
    collection.shift();
    expect(document.activeElement).toBe(last);
  });
});
