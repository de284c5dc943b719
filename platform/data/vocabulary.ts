/*
 * Holds the words that the sample platform is made up from, in English and French: sectors with
 * their themes, hashtags, companies, names of people, jobs, places, statuses and sources. Much of
 * it is written as compact text and cut apart once, while the module loads, so a misplaced
 * separator shows up as wrong data and not as a type error. The loop over the subjects fills
 * `sectors` line by line, and a theme goes to the sector written last before it. Order carries
 * meaning: the rows of `companies` line up with `sectors` by position. Some word lists stay one
 * string, which the importer has to split.
 */
import { words, type Words } from '../core/words';
import type { DOCUMENT_STATUSES } from './types';

/** What the sample platform watches: a line for each sector, and under it its five themes. */
const SUBJECTS = `
energy | Energy | Énergie | #0f7b6c | Renewables | Grids and baseload
  offshore wind | l'éolien en mer | a floating wind farm | un parc éolien flottant | offshore-wind floating-turbines marine-energy
  solar power | l'énergie solaire | a solar park with storage | un parc solaire avec stockage | solar agrivoltaics perovskite
  green hydrogen | l'hydrogène vert | an electrolysis plant | une usine d'électrolyse | hydrogen electrolysis fuel-cells
  grid storage | le stockage d'électricité | a battery storage site | un site de stockage par batteries | grid-storage flexibility smart-grid
  small reactors | les petits réacteurs | a small modular reactor | un petit réacteur modulaire | nuclear modular-reactors fuel-cycle
mobility | Mobility | Mobilité | #1f5fbf | Cars and driving | Freight and aviation
  electric cars | la voiture électrique | an electric city car | une citadine électrique | electric-cars charging battery-cells
  autonomous driving | la conduite autonome | a driverless shuttle | une navette sans conducteur | autonomous-driving lidar robotaxi
  urban logistics | la logistique urbaine | a cargo bike hub | une plateforme de vélos cargos | last-mile cargo-bikes low-emission-zones
  rail freight | le fret ferroviaire | a night freight line | une ligne de fret de nuit | rail freight intermodal
  low-carbon aviation | l'aviation décarbonée | a sustainable fuel refinery | une raffinerie de carburant durable | aviation sustainable-fuel hybrid-aircraft
health | Health | Santé | #b3385b | Therapies | Devices and data
  gene therapy | la thérapie génique | a gene therapy platform | une plateforme de thérapie génique | gene-therapy rare-diseases clinical-trials
  vaccines | les vaccins | a multi-strain vaccine | un vaccin multisouche | vaccines messenger-rna prevention
  antibiotic resistance | l'antibiorésistance | a new class of antibiotics | une nouvelle classe d'antibiotiques | antibiotics hospital-hygiene microbiome
  digital health | la santé numérique | a remote monitoring service | un service de télésurveillance | telemedicine health-data wearables
  medical imaging | l'imagerie médicale | a portable scanner | un scanner portable | imaging diagnostics medical-devices
food | Food and farming | Alimentation | #6a8f1f | New foods | Farms and safety
  plant proteins | les protéines végétales | a pea protein factory | une usine de protéines de pois | plant-proteins fermentation novel-food
  vertical farming | l'agriculture verticale | a vertical farm | une ferme verticale | vertical-farming hydroponics seeds
  aquaculture | l'aquaculture | a land-based fish farm | une ferme piscicole à terre | aquaculture algae fishing
  precision farming | l'agriculture de précision | a weeding robot | un robot désherbeur | farm-robots soil-data crop-protection
  food safety | la sécurité des aliments | a rapid contamination test | un test rapide de contamination | food-safety recalls traceability
finance | Finance | Finance | #7a5c00 | Payments | Investment and insurance
  instant payments | les paiements instantanés | an instant payment service | un service de paiement instantané | payments open-banking cards
  digital currencies | les monnaies numériques | a digital euro wallet | un portefeuille en euro numérique | digital-euro stablecoins tokenisation
  fraud detection | la détection des fraudes | a fraud detection tool | un outil de détection des fraudes | fraud identity money-laundering
  sustainable finance | la finance durable | a green bond fund | un fonds d'obligations vertes | green-bonds taxonomy climate-risk
  digital insurance | l'assurance numérique | a flood insurance cover | une assurance contre les inondations | insurance claims reinsurance
digital | Digital | Numérique | #5b3fa8 | Software and security | Computing power
  artificial intelligence | l'intelligence artificielle | a specialised language model | un modèle de langage spécialisé | artificial-intelligence language-models ai-act
  cybersecurity | la cybersécurité | a threat detection centre | un centre de détection des menaces | cybersecurity ransomware zero-trust
  cloud services | les services en nuage | a sovereign data centre | un centre de données souverain | cloud data-centres sovereignty
  quantum computing | l'informatique quantique | a 200-qubit processor | un processeur de 200 qubits | quantum cryptography supercomputing
  semiconductors | les semi-conducteurs | a chip packaging line | une ligne d'assemblage de puces | chips lithography silicon-carbide
materials | Materials | Matériaux | #a34a1c | Metals and minerals | Polymers
  low-carbon steel | l'acier bas carbone | a direct reduction furnace | un four de réduction directe | steel furnaces scrap
  battery recycling | le recyclage des batteries | a black mass refinery | une raffinerie de masse noire | recycling lithium nickel
  rare earths | les terres rares | a magnet factory | une usine d'aimants | rare-earths magnets mining
  bioplastics | les bioplastiques | a compostable film | un film compostable | bioplastics packaging compostable
  composites | les composites | a thermoplastic composite line | une ligne de composites thermoplastiques | composites carbon-fibre additive-manufacturing
buildings | Buildings and cities | Bâtiment et villes | #4a6572 | Building materials | Living in cities
  low-carbon concrete | le béton bas carbone | a clinker-free cement works | une cimenterie sans clinker | concrete cement clinker
  timber construction | la construction en bois | a ten-storey timber tower | une tour en bois de dix étages | timber prefabrication forestry
  home renovation | la rénovation des logements | a one-stop renovation service | un guichet unique de rénovation | renovation insulation heat-pumps
  smart buildings | les bâtiments connectés | an energy management system | un système de gestion de l'énergie | smart-buildings sensors facility-management
  urban heat | la chaleur en ville | a district cooling network | un réseau de froid urbain | urban-heat green-roofs district-cooling
water | Water and nature | Eau et nature | #177fa8 | Water | Climate and nature
  water reuse | la réutilisation de l'eau | a water reuse plant | une usine de réutilisation de l'eau | water-reuse wastewater micropollutants
  desalination | le dessalement | a solar desalination unit | une unité de dessalement solaire | desalination membranes drought
  carbon capture | le captage du carbone | a carbon capture unit | une unité de captage du carbone | carbon-capture carbon-storage offsets
  biodiversity | la biodiversité | a wetland restoration project | un projet de restauration de zones humides | biodiversity reforestation nature-credits
  air quality | la qualité de l'air | a network of air sensors | un réseau de capteurs d'air | air-quality fine-particles filtration
space | Space and drones | Espace et drones | #34408f | Satellites | Launchers and drones
  earth observation | l'observation de la Terre | a radar satellite | un satellite radar | earth-observation radar weather
  satellite internet | l'internet par satellite | a low-orbit constellation | une constellation en orbite basse | satellites connectivity ground-stations
  space debris | les débris spatiaux | a debris removal mission | une mission de retrait de débris | space-debris in-orbit-services space-law
  reusable launchers | les lanceurs réutilisables | a reusable rocket stage | un étage de fusée réutilisable | launchers propulsion spaceports
  drones | les drones | a long-range delivery drone | un drone de livraison longue distance | drones air-traffic surveillance
retail | Retail and brands | Commerce et marques | #b0457a | Shops and platforms | Brands
  online retail | le commerce en ligne | an automated warehouse | un entrepôt automatisé | e-commerce marketplaces returns
  second-hand goods | la seconde main | a refurbishing workshop | un atelier de reconditionnement | second-hand repair resale
  luxury goods | le luxe | a flagship store | un magasin amiral | luxury watches counterfeits
  cosmetics | la cosmétique | a refillable skincare range | une gamme de soins rechargeables | cosmetics natural-ingredients refill
  sports equipment | les équipements de sport | a recycled running shoe | une chaussure de course recyclée | sport outdoor textiles
regulation | Regulation and trade | Réglementation | #5f5f5f | Rules | Trade
  data protection | la protection des données | a consent management tool | un outil de gestion du consentement | privacy consent data-transfers
  competition law | le droit de la concurrence | a merger review service | un service d'analyse des fusions | competition mergers state-aid
  corporate reporting | le reporting des entreprises | a sustainability reporting tool | un outil de reporting de durabilité | reporting audit due-diligence
  carbon pricing | le prix du carbone | a carbon accounting service | un service de comptabilité carbone | carbon-price border-adjustment emissions-trading
  trade agreements | les accords commerciaux | a customs clearance platform | une plateforme de dédouanement | trade tariffs export-controls
`;

/**
 * The words of one theme, read from one indented line of the table. English and French cells lie
 * side by side there: "solar power" with "l’énergie solaire", then "a solar park with storage"
 * with "un parc solaire avec stockage".
 */
export interface ThemeWords {
  /** As it stands in a sentence, in French with its article. */
  subject: Words;
  /** Something that companies build or launch there. */
  object: Words;
  /**
   * Single or hyphenated words, since the cell is cut at each space: "offshore-wind
   * floating-turbines marine-energy" gives three. Two spaces in a row would add an empty hashtag.
   */
  hashtags: string[];
}

/**
 * One sector with what is written under it. It is complete only once the loop has passed its last
 * theme line, because the object goes into `sectors` first and its `themes` grow afterwards.
 */
export interface SectorWords {
  /**
   * The first cell of an unindented line, in lower case and without spaces. Unlike `name` it does
   * not depend on the language.
   */
  key: string;
  /**
   * The second and third cells. Both are needed even where the languages agree, as in "Finance",
   * because the cells after them are read by position.
   */
  name: Words;
  /**
   * A hash sign and six hexadecimal digits, passed on as written without a check.
   */
  color: string;
  /**
   * The cells that follow the color, two in the lines above, such as "Renewables" and "Grids and
   * baseload". They are in English alone, hence plain strings and not `Words`.
   */
  groups: string[];
  /**
   * In the order of the lines. The loop appends to this array, so each sector needs a fresh one.
   */
  themes: ThemeWords[];
}

/**
 * Filled by the loop below while the module loads, so importers find it complete. The position of
 * a sector counts: the first row of `companies` belongs to "energy", the second to "mobility", and
 * so on. A sector that is added or moved in the text needs the same done to its row there.
 */
export const sectors: SectorWords[] = [];
// `trim` takes off the line breaks at both ends of the text, which would otherwise give an empty
// first and last line, each read as a sector. It would also take the indentation of the very first
// line, so that one has to be a sector. The indentation of later lines stays, and the loop depends
// on it.
for (const line of SUBJECTS.trim().split('\n')) {
  // Straight apostrophes become typographic ones: "l'éolien en mer" is kept as "l’éolien en mer",
  // and text that is compared with these words needs the same sign. Cells are trimmed because the
  // bars have spaces around them. The cast promises six cells to the type checker, but a theme
  // line has five, so the sixth must not be read for a theme.
  const cells = line
    .replaceAll("'", '’')
    .split('|')
    .map((cell) => cell.trim()) as [string, string, string, string, string, string];
  // Tests the raw line, as the cells have lost their indentation by now. The leading space is all
  // that tells a theme from a sector: without it "offshore wind" would open a sector of its own,
  // and the themes after it would land there.
  if (line.startsWith(' ')) {
    // Texts come in pairs, English before French, which is also the order that `words` takes them
    // in. Two swapped cells would put each text under the wrong language without any error.
    const [subject, sujet, object, objet, hashtags] = cells;
    // The first theme line gives the subject "offshore wind" or "l’éolien en mer", the object "a
    // floating wind farm" or "un parc éolien flottant", and three hashtags.
    const theme = {
      subject: words(subject, sujet),
      object: words(object, objet),
      hashtags: hashtags.split(' '),
    };
    // The sector pushed last is the one that this line stands under. The `!` holds as long as the
    // text opens with a sector; a theme before any sector would make this throw while the module
    // loads.
    sectors.at(-1)!.themes.push(theme);
  } else {
    // The rest pattern takes the cells from the fifth on, so a line could name more groups, or
    // none, without a change here.
    const [key, name, nom, color, ...groups] = cells;
    // Pushed before its themes are known, so that the indented lines below find it at the end of
    // the list.
    sectors.push({ key, name: words(name, nom), color, groups, themes: [] });
  }
}

/**
 * One string with single spaces between the hashtags. The space before the closing quote of the
 * first piece matters: without it "market-study" and "partnership" would run together. Hyphens
 * hold a hashtag of several words together, as they do in the theme lines.
 */
export const generalHashtags =
  'acquisition appointment benchmark competitor conference customer funding innovation job-cuts market-study ' +
  'partnership patent price-change product-launch regulation results start-up strategy supplier tender';

/** Six companies for each sector, in the order of the sectors. */
export const companies = `
Helvarion Energy, Nordalis Power, Solvenne, Tidalune, Voltane Grid, Brisemark
Carvento, Railuma, Movenza, Trakien Motors, Aerolune, Velomarch
Medalune, Cellorys, Vaxelmar, Clarivane Health, Nuvéance, Biomerith
Terravelle, Protevane Foods, Agrivenn, Merelande, Grainwell & Roe, Verdamore
Banque Montaure, Crestavane Capital, Payomir, Assurelle, Ledgermoor, Ombrane Partners
Synaptelle, Cloudmere, Quantorelle, Cybrisse, Silicane, Datavenne
Ferrolune, Recyvoltane, Magnerys, Aciéries de Norvalle, Biopolène, Fibrenore
Bétonelle, Timberholm, Structavenne, Habitane, Climurbis, Murandis
Aquarelis, Hydrovanne, Carbocline, Floramis, Puravent, Desalmar
Orbitelle, Skylarne, Astrovenn, Dronavia Nord, Satelune, Lancerelle
Panier Bleu, Reprisane, Maison Valdoré, Lumidore, Sportelane, Atelier Morvenne
Regulane, Traderoute Partners, Cabinet Lorvane, Normandis Conseil, Vigilenne, Ardent & Pike
`
  .trim()
  .split('\n')
  .map((line) => line.split(', '));

/**
 * Parted by spaces like the hashtags, so a first name of two words would need a hyphen or fall
 * apart into two names. Accents are part of the names, as in "Adèle" and "Zoé"; whatever needs
 * plain letters has to fold them itself.
 */
export const firstNames =
  'Adèle Agnes Alice Amir Andrea Antoine Astrid Aïcha Benoît Camille Carlos Chiara Clara Daniel Diego Elena Emma ' +
  'Erik Fatou Felix Gabriel Hannah Hugo Ines Isabel Jakob Jeanne Jonas Karim Laura Leïla Liam Louis Lucas Maja ' +
  'Marco Margot Mateo Mei Nadia Nicolas Nora Olivia Omar Oscar Paul Pauline Priya Rachel Rafael Samuel Sara Simon ' +
  'Sofia Thomas Tom Victor Yann Yuki Zoé';

/**
 * Each piece but the last ends in a space, which keeps "Conti" and "Delmas" apart where the pieces
 * join. The names are in alphabetical order, which makes a duplicate easy to spot when one is
 * added.
 */
export const lastNames =
  'Abadie Almeida Andersen Barreau Beaumont Bergström Bianchi Blanchet Brandt Carlier Castellan Chevrier Conti ' +
  'Delmas Diallo Dubreuil Eriksen Fabre Ferreira Fischbach Fontaine Garnier Gruber Haddad Hartley Hoffner Ibarra ' +
  'Jansen Karlsson Keller Kowalczyk Lacombe Lambrecht Lindqvist Marchand Mbaye Mercadier Moreau Nakagawa Novák ' +
  'Okafor Olivier Pereira Perrin Quintana Renaud Ricci Rousselle Sandoval Schreiber Sorel Takeda Tessier Ullman ' +
  'Valette Vasseur Vermeulen Whitlock Yilmaz Zeller';

/**
 * The French titles have one form for women and men, as "membre de la direction" has, so a job
 * goes with any first name without choosing an ending.
 */
export const jobs: Words[] = [
  words('chief executive', 'membre de la direction'),
  words('head of research', 'responsable de la recherche'),
  words('head of strategy', 'responsable de la stratégie'),
  words('chief financial officer', 'responsable des finances'),
  words('head of operations', 'responsable des opérations'),
  words('spokesperson', 'porte-parole'),
];

/**
 * A place is its name, country, latitude, longitude and, where it differs, its French name, with
 * single spaces between them; so a name must not contain a space. Places are parted by a comma or,
 * at the end of a row, by the line break alone. South and west are negative: Sydney lies at
 * -33.87, Boston at -71.06.
 */
export const places = `
Amsterdam NL 52.37 4.90, Athens GR 37.98 23.73 Athènes, Barcelona ES 41.39 2.17 Barcelone, Berlin DE 52.52 13.40, Bilbao ES 43.26 -2.93
Bordeaux FR 44.84 -0.58, Boston US 42.36 -71.06, Brussels BE 50.85 4.35 Bruxelles, Casablanca MA 33.57 -7.59, Chicago US 41.88 -87.63
Copenhagen DK 55.68 12.57 Copenhague, Dakar SN 14.72 -17.47, Dublin IE 53.35 -6.26, Eindhoven NL 51.44 5.47, Geneva CH 46.20 6.14 Genève
Grenoble FR 45.19 5.72, Hamburg DE 53.55 9.99 Hambourg, Helsinki FI 60.17 24.94, Lille FR 50.63 3.06, Lisbon PT 38.72 -9.14 Lisbonne
London GB 51.51 -0.13 Londres, Lyon FR 45.76 4.84, Madrid ES 40.42 -3.70, Milan IT 45.46 9.19, Montreal CA 45.50 -73.57 Montréal
Munich DE 48.14 11.58, Nantes FR 47.22 -1.55, Oslo NO 59.91 10.75, Paris FR 48.86 2.35, Porto PT 41.16 -8.63
Prague CZ 50.08 14.44, Rotterdam NL 51.92 4.48, Seoul KR 37.57 126.98 Séoul, Singapore SG 1.35 103.82 Singapour, Stockholm SE 59.33 18.07
Sydney AU -33.87 151.21, Tokyo JP 35.68 139.69, Toulouse FR 43.60 1.44, Warsaw PL 52.23 21.01 Varsovie, Zurich CH 47.37 8.54
`
  .trim()
  .split(/,\s*|\n/)
  .map((cell) => {
    // The French name falls back to the first one when the fifth part is absent: "Berlin DE 52.52
    // 13.40" is Berlin in both languages, while "Athens GR 37.98 23.73 Athènes" gives Athens and
    // Athènes. The cast tells the type checker that only the fifth part may be absent.
    const [name, country, lat, lng, nom = name] = cell.split(' ') as [
      string,
      string,
      string,
      string,
      string?,
    ];
    // The coordinates are still text up to here: "4.90" becomes 4.9. A part that is not a number
    // would turn into NaN without an error.
    return { name: words(name, nom), country, lat: Number(lat), lng: Number(lng) };
  });

/** What the statuses of documents are called. */
export const statuses: Record<(typeof DOCUMENT_STATUSES)[number] | 'trash', Words> = {
  prepa: words('In preparation', 'En préparation'),
  collect: words('Collected', 'Collecté'),
  prop: words('Proposed', 'Proposé'),
  validated: words('Validated', 'Validé'),
  publie: words('Published', 'Publié'),
  refuse: words('Refused', 'Refusé'),
  trash: words('Deleted', 'Supprimé'),
};

/** The papers that write about everything. */
export const generalSources = `
The Northern Ledger, press, en, GB
Continental Business Daily, press, en, BE
Harbour & Trade, press, en, NL
The Open Laboratory, blog, en, US
Market Lantern, newsletter, en, IE
Patent Window, patents, en, CH
Shop Floor Voices, social, en, DE
Le Courrier de l’Économie, press, fr, FR
La Gazette des Ateliers, press, fr, FR
Le Fil des Marchés, newsletter, fr, CH
L’Atelier des Brevets, patents, fr, FR
Paroles d’Ingénieurs, blog, fr, BE
`
  .trim()
  .split('\n')
  .map((line) => line.split(', ') as [string, string, string, string]);
