/* Pictures of the platform's own, for the list in the editor's picture dialog. */
window.readyPictures = ['Energy', 'Mobility', 'Health', 'Finance'].map((name, index) => [
  name,
  `data.php?qiv_id=article-${name.toLowerCase()}-${index + 1}`,
]);
