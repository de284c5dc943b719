/* The platform's own script of the validation list: it sets the client's objects up, and passes its controls on to them. */
{
  const mount = (anchor, viewPath, viewOptions, onRender) =>
    ViewBridge.createView({
      target: `#${anchor}`,
      where: 'replace',
      regionId: `${anchor}_region`,
      viewPath,
      viewOptions,
      onRender,
    });

  let announceChips;
  /** The search takes no filter before it has its chips. */
  const hasChips = new Promise((resolve) => (announceChips = resolve));

  let filing = Promise.resolve();
  let clearing;

  function openBasket({ id, newsletter }) {
    const query = {
      mod: 'diff',
      section: 'validate',
      action: 'basket',
      basket_id: id,
      basket_newsletter_id: newsletter?.id,
    };
    Qiv.getView().requestContent(Qiv.IOTOOLS.stringifyRequest(query), { pos: 'right' });
  }

  /** A document that has left the search keeps its line until the next one, but isn't counted any more, as in the trees. */
  function countAgain({ clearCaches } = {}) {
    const place = Qiv.one('.desk__range');
    if (!clearCaches || !place) return;
    const data = {
      ...QivDiffController.getSearchParams(),
      action: 'range',
      shown: article_list.articlelist.join(','),
    };
    const success = ({ YUIParam }) => (place.textContent = YUIParam.range);
    Qiv.IOTOOLS.jsonRequest('ajax.php', { data, noQivErrorbox: true, on: { success } });
  }

  const sectionAt = ({ target }) =>
    target
      .closest('#diff_tree_selector_trees_section .tree__row')
      ?.querySelector('[data-tree-level="1"]:not([data-tree-id="0"])');

  window.docIsAlreadyPublished = async (ids) => {
    const answer = await fetch('/rest/capitalized-documents/check-published-duplicates', {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ ids }),
    });
    if (!answer.ok) throw new Error(`The check for duplicates failed (${answer.status})`);
    return answer.json();
  };

  window.desk = {
    async showSide({ trees, period, basket }) {
      // What the analyst needs first is asked for first: the list, then the tree.
      const side = Qiv.one('.desk-side');
      await QivClassic.use('qivDocumentList');
      if (!side?.isConnected) return;
      mount('diff_tree_selector', 'tree-selector/views/tree-selector.view', { trees });
      await QivClassic.use('qivTreeView');
      if (!side.isConnected) return;
      mount('diff_baskets', 'basket/views/basket.view', { defaultBasket: basket });
      mount('dateExpiration', 'corvex/components/archive/views/archive.view', period, (view) => {
        window.archiveView = view;
        view.on('archiveValidate', () => hasChips.then(() => QivDiffController.chipsView.triggerSearch()));
      });
      ViewBridge.registerToChannelEvent('ventChannel', 'events.BASKET_OPEN', openBasket, null, 'desk');
      ViewBridge.registerToChannelEvent(
        'diffChannel',
        'controller:refreshTreeStats',
        countAgain,
        null,
        'desk',
      );
    },

    /** The lines can be read while the scripts that work them are still on their way. */
    showList(list, makeViewer) {
      const page = Qiv.one('.desk');
      if (list.address) Qiv.getView().setContextParams(list.address);
      QivClassic.use('qivDocumentList', ...(list.basket ? ['qivDiffNewsletters'] : []), () => {
        if (!page?.isConnected) return;
        page.inert = false;
        this.startList(list, makeViewer);
      }).catch((error) => {
        console.error(error);
        showInformDialog(Qiv.T('bridge_failed'));
      });
    },

    startList({ ids, open, selected, statuses = [], docType, basket, newsletter, preferences }, makeViewer) {
      if (preferences)
        ViewBridge.viewBridgeIsStarted.then(() => {
          App.qivConfig.diff = { ...App.qivConfig.diff, ...preferences };
          window.QivDiffController?.readPreferences();
        });
      Object.assign(DocumentView, {
        BasketID: basket,
        BasketNewsletterID: newsletter,
        dropDownFilterDocType: docType,
        dropDownFilterStatus: Object.fromEntries(
          (statuses.length > 0 ? statuses : ['all']).map((code) => [code, true]),
        ),
      });
      window.article_list = new ArticleList(ids, open);
      window.mailerView = new MailerView(article_list, { articleSelection: selected });
      window.tab_manager = new TabManager(new ListTab('tab_list', 'tab_list_body', open));
      makeViewer();
      mailerView.registerEvents();
      article_list.registerEvents();
      tab_manager.restoreTabs();
      tab_manager.tabarray[0].display();

      mount('diff_chips', 'diff-chips-selector/diff-chips-selector.view', {}, announceChips);
      this.tell('controller:setOpenStatusDialogCallback', this.openFilterMenu);
      if (!basket) return;
      displayBasketHeader(basket);
      void hasChips.then(() => QivDiffController.queryView.onBasketOpen());
    },

    tell: (name, data) => void hasChips.then(() => ViewBridge.triggerChannelEvent('diffChannel', name, data)),
    filter: (record) => desk.tell('controller:addSearchFilter', record),
    list: (query) => void hasChips.then(() => DocumentView.updateDocumentList(query)),
    /** Another tab may have searched for something else since. */
    showNextPage() {
      const shown = article_list.articlelist.join(',');
      const search = QivDiffController.getSearchParams();
      const data = { ...search, action: 'page_after', shown };
      // Whoever changes the search meanwhile begins at its first page.
      const isSame = () => JSON.stringify(QivDiffController.getSearchParams()) === JSON.stringify(search);
      const success = ({ YUIParam }) => isSame() && desk.list(`pg=${YUIParam.page}`);
      Qiv.IOTOOLS.jsonRequest('ajax.php', { data, on: { success } });
    },
    sort: (order) => desk.list(order.replace(/(\w+) (\w+)/, 'cx_filter=$1&order_by=$2')),
    pickHashtags: () => void hasChips.then(() => QivDiffController.chipsView.editHashtagQuery()),
    openAdvancedSearch: () => desk.tell('controller:openAdvancedSearchDialog'),

    /** The words become a chip, and the box is free for the next ones. */
    search(form) {
      void hasChips.then(() => {
        diffChannel.trigger('controller:addSearchFilter', { type: 'query', value: form.req.value });
        form.reset();
      });
      return false;
    },

    openFilterMenu: () => Qiv.one('#diff_filters_div').showPopover(),

    prepareFilterMenu(menu) {
      const place = Qiv.one('#diff_filters_button').getBoundingClientRect();
      DocumentView.resetMultistatus();
      desk.chooseAuthor(menu.dataset.isMine === 'true');
      const top = place.bottom + 4;
      // In a low window, such as that of a phone on its side, the menu scrolls to its button.
      const maxHeight = `calc(100vh - ${top + 8}px)`;
      Object.assign(menu.style, { top: `${top}px`, left: `${place.left}px`, maxHeight });
      menu.querySelector('button').autofocus = true;
    },

    chooseType(chosen) {
      for (const entry of Qiv.all('.group_doctype'))
        entry.ariaChecked = entry.classList.toggle('dropdown_selected', entry === chosen);
    },

    chooseAuthor(isMine) {
      const entry = Qiv.one('.user-filter');
      entry.ariaChecked = entry.classList.toggle('dropdown_selected', isMine);
      entry.setAttribute('user-data', isMine ? entry.dataset.user : 0);
    },

    /** The module knows all values of the selector but these two. */
    act(selector) {
      const [{ value }, { diff }] = [selector, Qiv.modules];
      if (value !== 'print' && value !== 'office') return diff.actionSelected();
      selector.value = 'default';
      if (value === 'print') diff.printSelectedDocs('mod.php?mod=diff&action=print');
      else diff.exportOfficeSelectedDocs();
    },

    /** For those who can't drag. */
    async offerBaskets() {
      const selectedDocsId = Qiv.modules.diff.getSelectedDocsId();
      const inBasketContext = Boolean(DocumentView.BasketID);
      const menu = await ComponentBridge.createComponent({
        target: 'desk_basket_menu',
        where: 'replace',
        component: 'basket',
        componentName: 'MenuBasketList',
        componentOptions: {
          propValues: { selectedCount: selectedDocsId.length, selectedDocsId, inBasketContext },
        },
      });
      menu.$children[0].show();
    },

    /** Sends the form of the open dialog, which tells of a failure itself. */
    async post() {
      const dialog = Qiv.getDialogManager().getLastDialog();
      let answer;
      dialog.onSuccess = (given) => (answer = given);
      await dialog.submit();
      return answer;
    },

    /** Has the reload that follows open a new document, if the list holds it. Answers its id. */
    openNext(answer) {
      if (!answer) return false;
      const { id_art: id } = answer.YUIParam;
      if (window.mailerView) mailerView.aticleMailerView = [id, mailerView.aticleMailerView].join();
      return id;
    },

    markTarget(section) {
      for (const row of Qiv.all('.desk-side__target')) row.classList.remove('desk-side__target');
      section?.closest('.tree__row').classList.add('desk-side__target');
    },

    dragOver(event) {
      const section = sectionAt(event);
      this.markTarget(section);
      if (section) event.preventDefault();
    },

    /** Moves the dragged documents into a section; with Ctrl or Alt they stay in their former ones too. */
    drop(event) {
      event.preventDefault();
      this.markTarget();
      const ids = event.dataTransfer.getData('text').match(/(?<=^tr|,tr)\d+/g);
      if (!ids) return;
      const data = {
        mod: 'diff',
        action: 'drop_on_section',
        f_doc: ids.join(','),
        section_id: sectionAt(event).dataset.treeId,
        copy: event.ctrlKey || event.altKey,
      };
      const notice = Qiv.one('#desk_notice');
      const success = ({ YUIParam }) => {
        notice.textContent = YUIParam.message;
        clearing = setTimeout(() => notice.replaceChildren(), 5000);
        ViewBridge.triggerChannelEvent('ventChannel', 'documentsChange', ids);
      };
      const send = () =>
        new Promise((resolve) => {
          clearTimeout(clearing);
          notice.textContent = Qiv.T('loading');
          const complete = () => resolve(notice.replaceChildren());
          Qiv.IOTOOLS.jsonRequest('ajax.php', { method: 'POST', data, on: { success, complete } });
        });
      // Of two moves of one document, the later one must not arrive first.
      filing = filing.then(send);
    },
  };
}
