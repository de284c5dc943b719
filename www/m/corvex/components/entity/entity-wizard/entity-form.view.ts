/*
 * Describes the fields of an entity as a form schema and turns the form's values into the shape
 * that is saved. The schema is built from the model's type and the user's rights, and names
 * editors that the bare imports at the top register, so those imports must stay though nothing
 * refers to them by name. After rendering, the field for copying widgets is made a drop-down of
 * entities. Callers that save should read getData, since getValue still holds plain names and a
 * hashtag collection.
 */
import { Consts } from '@/consts';
import '@/corvex/components/autocomplete-list/hashtags.editor';
import type Hashtags from '@/corvex/collections/hashtags.coll';
import '@/corvex/components/upload/avatar-uploader.editor';
import type Entity from '@/corvex/models/entity.model';
import { checkUserRight } from '@/lib/helpers/helpers-rights';
import { t } from '@/lib/i18n';
import '@/ui/form/editors/list.editor';
import { markupField } from '@/ui/form/editors/markup-area.editor';
import Form, { type Schema, type Values } from '@/ui/form/form.view';
import EntitiesListHelper from '@/corvex/components/entity/entity-drop-downs/entities-list-helper';
import './alias.editor';
import './category.editor';

interface EntityFormOptions {
  checkUnicityOnInit?: boolean;
}

/**
 * Gives a key, not a translated text. The category's title calls t itself because it joins two
 * texts.
 */
const text = (name: string) => `main:entity.wizard.common.form.${name}`;

/**
 * Used for both the help text and the input's limit, so that the two agree.
 */
const MAX_SUBTITLE = 100;

/** What an entity is: its names, its picture, its description and its hashtags. */
export default class EntityForm extends Form<EntityFormOptions, Entity> {
  schema(): Schema {
    const entityType = this.model.get('entityType');
    // Decides three things together: whether the title can be written, whether aliases can be
    // edited and whether a category can be created. Without the right, the category gets no create
    // address and can only be chosen from the list.
    const canAdd = checkUserRight(Consts.MODULE_ONTO, [Consts.RIGHT_ADMIN, Consts.RIGHT_ADD]);
    return {
      title: {
        type: 'AliasAdaptor',
        title: text('title'),
        hint: text('titleHint'),
        validators: ['required'],
        rightAddNew: canAdd,
        checkUnicityOnInit: this.options.checkUnicityOnInit,
      },
      postIt: {
        title: text('subtitle'),
        help: t('korvane:topic-wizard.synopsis-help', { count: MAX_SUBTITLE }),
        editorAttrs: { maxlength: MAX_SUBTITLE },
      },
      avatar: {
        type: 'AvatarUploader',
        title: text('logo'),
        cropType: 'avatar',
        cropPathProperty: 'avatarCropPath',
        viewport: { width: 200, height: 200 },
        boundary: { width: 300, height: 300 },
        avatarSize: '150px',
        avatarShape: entityType === 'Person' ? 'circle' : 'square',
      },
      category: {
        type: 'AutocompleteArango',
        title: `${t(text('category'))} / ${t(`main:entity.entity-types.${entityType}`)}`,
        validators: ['required'],
        crudServiceBaseUrlList: '/entities-categories/List',
        crudServiceBaseUrlCreate: canAdd ? '/entities-categories/Create' : undefined,
      },
      summary: markupField({ title: text('summary'), addLinkButtons: false }, this.model.get('summary')),
      alias: {
        type: 'i18nList',
        itemType: 'AliasAdaptor',
        title: text('alias'),
        emptyAddLabel: true,
        rightAddNew: canAdd,
        editorAttrs: { disabled: !canAdd },
      },
      hashtags: { type: 'AutocompleteTag', holds: 'hashtags', title: text('hashtags') },
      copyWidgetsFromEntityId: { title: text('copy-widget-label'), fieldClass: 'copyFromEntityAutocomplete' },
    };
  }

  onRender() {
    const entities = new EntitiesListHelper();
    entities.renderEntityDropDown({
      form: this,
      elementEditor: 'copyWidgetsFromEntityId',
      elementSelector: '.copyFromEntityAutocomplete input',
      placeholder: t(text('copy-widget')),
      showCreateEntityForm: false,
    });
    const copied = this.model.get('copyWidgetsFromEntityId');
    // The drop-down is set up first, then given the entity the model already names, as a string.
    if (copied) entities.setValue(String(copied)).catch(console.error);
  }

  /** The values as the platform takes them. */
  getData(): Values {
    // These two are taken out because their shape changes: the alias 'Nova' becomes { value:
    // 'Nova' }, and each hashtag model becomes its id and value. The other fields pass unchanged.
    const { alias, hashtags, ...values } = this.getValue() as Values & {
      alias: string[];
      hashtags: Hashtags;
    };
    return {
      ...values,
      entityType: this.model.get('entityType'),
      alias: alias.map((value) => ({ value })),
      hashtags: hashtags.map((hashtag) => ({ id: hashtag.id, value: hashtag.get('value') })),
    };
  }
}
