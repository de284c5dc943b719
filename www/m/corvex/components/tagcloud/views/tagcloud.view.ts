import { getSkinBackground, isSkinDark } from '@/corvex/components/charts/chart-kit-theme';
import EmptyWidgetError from '@/corvex/components/widget/empty-widget.error';
import { sayIsDrawn } from '@/corvex/helpers/say-is-drawn';
import type Widget from '@/corvex/models/widget/widget.model';
import { Events } from '@/events';
import { html } from '@/lib/html';
import { t } from '@/lib/i18n';
import { Collection, View, type AnyModel, type Id } from '@/lib/mvc';
import { noteLook, readLook } from '@/lib/navigation/steps';
import { ventChannel } from '@/message-channels';
import ToggleButtonGroup from '@/ui/ToggleButton/ToggleButtonGroup.view';
import TagCollectionView, { type Tag, type TagLevel } from './tag-collection.view';

interface TagCloudOptions {
  widgetModel: Widget;
  /** The caller hears "tag:press" and decides what follows; otherwise a tag leads to its documents. */
  customClick?: boolean;
  /** The look of the charts around. */
  templateName?: string;
}

const LEVELS: TagLevel[] = ['cloud', 'list'];

/** The words that documents have in common. Without any it raises the error that marks empty widgets. */
export default class TagCloudView extends View<TagCloudOptions, AnyModel, Collection<Tag>> {
  static sayIsReady = true;

  initialize() {
    const { widgetModel, templateName = '' } = this.options;
    this.collection ??= new Collection<Tag>(
      (widgetModel.get('data') as Tag['attributes'][] | undefined) ?? [],
    );
    if (this.collection.length === 0) throw new EmptyWidgetError();
    this.el.classList.toggle('on-dark', isSkinDark(templateName));
    this.el.style.backgroundColor = getSkinBackground(templateName) ?? '';
  }

  className() {
    return 'tag-cloud';
  }

  regions() {
    return { levels: '.tag-cloud__levels', tags: { el: '.tag-cloud__inner', replaceElement: true } };
  }

  template() {
    return html`<div class="tag-cloud__levels" hidden></div>
      <div class="tag-cloud__inner"></div>`;
  }

  onRender() {
    const tags = new TagCollectionView({ collection: this.collection });
    this.listenTo(tags, 'tag:press', this.onPressTag);
    this.showChildView('tags', tags);
    const lookName = `cloud ${this.options.widgetModel.id}`;
    const shown = readLook<TagLevel>(lookName);
    const level = shown ?? 'cloud';
    tags.setLevel(level);
    const items = LEVELS.map((level) => [level, { label: t(`main:widget.tag-cloud.type-option-${level}`) }]);
    const levels = new ToggleButtonGroup({
      items: Object.fromEntries(items) as Record<TagLevel, { label: string }>,
      selectedItems: [level],
      onStateChange: ({ newState }) => {
        const chosen = Object.keys(newState)[0] as TagLevel;
        tags.setLevel(chosen);
        noteLook(lookName, chosen);
      },
    });
    this.showChildView('levels', levels);
    if (shown) this.toggleFilters();
  }

  onAttach() {
    sayIsDrawn(this);
  }

  /** Shows and hides what can be chosen; the button for it stands in the widget's header. */
  toggleFilters(): void {
    this.$('.tag-cloud__levels').prop('hidden', (_index, isHidden: boolean) => !isHidden);
  }

  onPressTag(tag: Tag): void {
    const { customClick, widgetModel } = this.options;
    this.trigger('tag:press', tag);
    const link = tag.get('link');
    if (customClick || !link) return;
    ventChannel.trigger(Events.WIDGET_DISPLAY_DOCUMENT_LIST, {
      widgetId: widgetModel.id!,
      query: tag.get('concept'),
      link,
    });
  }
}

declare module '@/events' {
  interface EventPayloads {
    /** The documents behind a link of a widget are to be shown, with the query marked in them. */
    [Events.WIDGET_DISPLAY_DOCUMENT_LIST](list: { widgetId: Id; query: string; link: string }): void;
  }
}
