/*
 * Writes invented press articles in English or French from one set of facts. `write` picks a kind
 * of news, fills in its title and lead, and adds a few paragraphs that suit any kind. Every
 * template is a function of the same `Facts`, so names and figures agree throughout an article.
 * Grammar depends on the form of the facts: templates set them into fixed sentences, and nothing
 * here translates them. A new kind of news needs a title and a lead in both languages.
 */
import type { Language } from '../core/words';
import type { Dice } from './dice';
import { a, de, heading, upper } from './language';

/** Who and what an article is about, in the language that it is written in. */
export interface Facts {
  /**
   * Named in the title or the lead of every kind of news, in both languages.
   */
  company: string;
  /**
   * Partner, purchase, rival or former employer, depending on the news. It has to differ from
   * `company`, or a title would read as a firm joining forces with itself.
   */
  other: string;
  /**
   * Appears only in news of appointments and customers, and in the paragraph that opens with a
   * quote.
   */
  person: string;
  /**
   * Stands between a comma and “at” or “chez”, so it comes without an article.
   */
  job: string;
  /**
   * Also opens some titles, as the one who acts: “… tries out …”. It therefore has to be a bare
   * name, without a preposition.
   */
  place: string;
  /**
   * A field of business as it reads in mid-sentence, after “in” or “dans”. Titles that begin with
   * it pass it through `upper` in English and `heading` in French.
   */
  subject: string;
  /**
   * A thing that can be opened, financed, tried out or put on hold. It follows the verb directly,
   * so it has to bring its own article.
   */
  object: string;
  /** Millions of euros. */
  amount: number;
  /**
   * Used for growth as well as for falling prices and saved energy, so a value above 100 would
   * make some sentences absurd.
   */
  percent: number;
  /**
   * Counts whatever the news needs: staff, new jobs, companies in a study, job cuts. The numbers
   * of patents and visitors are worked out from it, so a new range has to suit all of these.
   */
  people: number;
  /**
   * The texts speak of it as still to come: full capacity is reached, rules change and projects
   * start in it.
   */
  year: number;
}

/**
 * Templates that need no facts may leave the parameter out, as some paragraphs do.
 */
type Writing = (facts: Facts) => string;

interface News {
  /** The general hashtag for this kind of news. */
  hashtag: string;
  /**
   * The record makes the compiler ask for both languages, so `write` can look one up without a
   * fallback.
   */
  title: Record<Language, Writing>;
  /**
   * Used twice in an article: as its summary and as the first paragraph of its body. It has to
   * make sense right below the title and on its own.
   */
  lead: Record<Language, Writing>;
}

/**
 * `write` picks from this list alone, so an entry added here is in use at once. Within an entry,
 * the two languages should tell the same story with the same facts.
 */
export const news: News[] = [
  {
    hashtag: 'product-launch',
    title: {
      en: (f) => `${f.company} opens ${f.object} near ${f.place}`,
      fr: (f) => `${f.company} inaugure ${f.object} près ${de(f.place)}`,
    },
    lead: {
      en: (f) =>
        `${f.company} has opened ${f.object} near ${f.place}. The site employs ${f.people} people and should reach its full capacity in ${f.year}.`,
      fr: (f) =>
        `${f.company} a inauguré ${f.object} près ${de(f.place)}. Le site emploie ${f.people} personnes et doit atteindre sa pleine capacité en ${f.year}.`,
    },
  },
  {
    hashtag: 'partnership',
    title: {
      en: (f) => `${f.company} and ${f.other} join forces in ${f.subject}`,
      fr: (f) => `${f.company} et ${f.other} s’allient dans ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `${f.company} and ${f.other} will share research and suppliers for five years. The first joint project, ${f.object}, is planned for ${f.year}.`,
      fr: (f) =>
        `${f.company} et ${f.other} vont partager leur recherche et leurs fournisseurs pendant cinq ans. Le premier projet commun, ${f.object}, est prévu pour ${f.year}.`,
    },
  },
  {
    hashtag: 'acquisition',
    title: {
      // The amount is already in millions: 40 gives “€40 million” here and “40 millions d’euros”
      // in French.
      en: (f) => `${f.company} buys ${f.other} for €${f.amount} million`,
      fr: (f) => `${f.company} rachète ${f.other} pour ${f.amount} millions d’euros`,
    },
    lead: {
      en: (f) =>
        `With this purchase ${f.company} becomes one of the three largest players in ${f.subject}. The teams in ${f.place} stay where they are.`,
      fr: (f) =>
        `Avec ce rachat, ${f.company} entre dans les trois premiers acteurs ${de(f.subject)}. Les équipes basées ${a(f.place)} restent en place.`,
    },
  },
  {
    hashtag: 'funding',
    title: {
      en: (f) => `${upper(f.subject)}: ${f.company} raises €${f.amount} million`,
      // The space before the colon is an ordinary one here, as in all French templates; `bind`
      // makes it a non-breaking one when the article is written.
      fr: (f) => `${heading(f.subject)} : ${f.company} lève ${f.amount} millions d’euros`,
    },
    lead: {
      en: (f) => `The money pays for ${f.object} in ${f.place} and for ${f.people} new jobs by ${f.year}.`,
      fr: (f) =>
        `L’opération doit financer ${f.object} ${a(f.place)} et ${f.people} embauches d’ici à ${f.year}.`,
    },
  },
  {
    hashtag: 'regulation',
    title: {
      en: (f) => `${upper(f.subject)}: what the new European rules change in ${f.year}`,
      fr: (f) => `${heading(f.subject)} : ce que changent les nouvelles règles européennes en ${f.year}`,
    },
    lead: {
      en: (f) =>
        `Member states have agreed on a text that sets common requirements for ${f.subject}. Companies such as ${f.company} have eighteen months to adapt.`,
      fr: (f) =>
        `Les États membres se sont accordés sur un texte qui fixe des exigences communes pour ${f.subject}. Des entreprises comme ${f.company} ont dix-huit mois pour s’adapter.`,
    },
  },
  {
    hashtag: 'market-study',
    title: {
      en: (f) => `${upper(f.subject)}: the market could grow by ${f.percent}% a year`,
      // Two spaces are bound in this title, the one before the colon and the one before the
      // percent sign. The English title has neither.
      fr: (f) => `${heading(f.subject)} : un marché qui pourrait croître de ${f.percent} % par an`,
    },
    lead: {
      en: (f) =>
        `A study of ${f.people} companies expects investment to double by ${f.year}. ${f.company} and ${f.other} lead the ranking.`,
      fr: (f) =>
        `Une étude menée auprès de ${f.people} entreprises prévoit un doublement des investissements d’ici à ${f.year}. ${f.company} et ${f.other} arrivent en tête.`,
    },
  },
  {
    hashtag: 'patent',
    title: {
      // The remainder keeps the number between 3 and 19 however large `people` is: 120 leaves 1
      // and gives 4 patents. The French title has to use the same formula, or the languages would
      // disagree about the same facts.
      en: (f) => `${f.company} files ${(f.people % 17) + 3} patents in ${f.subject}`,
      fr: (f) => `${f.company} dépose ${(f.people % 17) + 3} brevets dans ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `The filings describe a process that uses ${f.percent}% less energy than the one of ${f.other}. A first trial runs in ${f.place}.`,
      fr: (f) =>
        `Les dépôts décrivent un procédé qui consomme ${f.percent} % d’énergie de moins que celui ${de(f.other)}. Un premier essai est en cours ${a(f.place)}.`,
    },
  },
  {
    hashtag: 'results',
    title: {
      en: (f) => `${f.company}: sales up ${f.percent}%, driven by ${f.subject}`,
      fr: (f) => `${f.company} : des ventes en hausse de ${f.percent} %, portées par ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `The company raised its forecast for the year and confirmed ${f.object}. Margins stay under pressure from the price of raw materials.`,
      fr: (f) =>
        `L’entreprise relève ses prévisions annuelles et confirme ${f.object}. Les marges restent sous la pression du prix des matières premières.`,
    },
  },
  {
    hashtag: 'appointment',
    title: {
      en: (f) => `${f.person} joins ${f.company} to develop ${f.subject}`,
      fr: (f) => `${f.person} rejoint ${f.company} pour développer ${f.subject}`,
    },
    lead: {
      // Neither lead refers to the person by a pronoun, so any name fits. Keep it so when changing
      // the sentences.
      en: (f) => `The new arrival comes from ${f.other} and will build a team of ${f.people} in ${f.place}.`,
      fr: (f) =>
        `Cette arrivée en provenance ${de(f.other)} s’accompagne de la création d’une équipe de ${f.people} personnes ${a(f.place)}.`,
    },
  },
  {
    hashtag: 'innovation',
    title: {
      en: (f) => `${f.place} tries out ${f.object}`,
      fr: (f) => `${f.place} expérimente ${f.object}`,
    },
    lead: {
      en: (f) =>
        `The trial with ${f.company} lasts a year and costs €${f.amount} million. If it works, the region will extend it in ${f.year}.`,
      fr: (f) =>
        `L’expérimentation menée avec ${f.company} dure un an et coûte ${f.amount} millions d’euros. Si elle est concluante, la région l’étendra en ${f.year}.`,
    },
  },
  {
    hashtag: 'tender',
    title: {
      en: (f) => `${f.place}: a €${f.amount} million tender for ${f.subject}`,
      fr: (f) => `${f.place} : un appel d’offres de ${f.amount} millions d’euros pour ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `Bids are due in three months. ${f.company} and ${f.other} have said that they will take part.`,
      fr: (f) =>
        `Les offres sont attendues sous trois mois. ${f.company} et ${f.other} ont annoncé leur participation.`,
    },
  },
  {
    hashtag: 'strategy',
    title: {
      en: (f) => `${f.company} puts ${f.object} on hold`,
      // The object stands after a colon, so the French sentence needs no agreement with its gender
      // or number.
      fr: (f) => `${f.company} suspend son projet : ${f.object}`,
    },
    lead: {
      en: (f) =>
        `Costs have risen by ${f.percent}% since the announcement. A decision on the site in ${f.place} is expected in ${f.year}.`,
      fr: (f) =>
        `Les coûts ont augmenté de ${f.percent} % depuis l’annonce. Une décision sur le site ${de(f.place)} est attendue en ${f.year}.`,
    },
  },
  {
    hashtag: 'customer',
    title: {
      en: (f) => `“Our customers no longer wait”: ${f.person} on ${f.subject}`,
      // The quotation marks have their spaces inside. `bind` finds the first by the sign before it
      // and the second by the sign after it.
      fr: (f) => `« Nos clients n’attendent plus » : ${f.person} raconte ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `${f.person}, ${f.job} at ${f.company}, explains why the company bets on ${f.object} and what it learned from its failures.`,
      fr: (f) =>
        `${f.person}, ${f.job} chez ${f.company}, explique pourquoi l’entreprise mise sur ${f.object} et ce que lui ont appris ses échecs.`,
    },
  },
  {
    hashtag: 'job-cuts',
    title: {
      en: (f) => `${f.company} plans ${f.people} job cuts in ${f.place}`,
      fr: (f) => `${f.company} prévoit ${f.people} suppressions de postes ${a(f.place)}`,
    },
    lead: {
      en: (f) =>
        `The company wants to concentrate on ${f.subject}. Unions ask for talks and point to profits up ${f.percent}% last year.`,
      fr: (f) =>
        `L’entreprise veut se concentrer sur ${f.subject}. Les syndicats demandent des négociations et rappellent des bénéfices en hausse de ${f.percent} % l’an dernier.`,
    },
  },
  {
    hashtag: 'conference',
    title: {
      en: (f) => `${f.place}: three days about ${f.subject}`,
      fr: (f) => `${f.place} : trois jours consacrés ${a(f.subject)}`,
    },
    lead: {
      // Ten visitors for each of `people`, so 250 gives “More than 2500”. The French lead
      // multiplies in the same way.
      en: (f) =>
        `More than ${f.people * 10} visitors came to the fair. ${f.company} showed ${f.object}, ${f.other} announced a price cut.`,
      fr: (f) =>
        `Plus de ${f.people * 10} visiteurs se sont rendus au salon. ${f.company} y a présenté ${f.object}, ${f.other} a annoncé une baisse de prix.`,
    },
  },
  {
    hashtag: 'start-up',
    title: {
      // The five are fixed in the wording, not counted from anything. The French title and lead
      // name the number too, so all three change together.
      en: (f) => `Five start-ups that change ${f.subject}`,
      fr: (f) => `Cinq jeunes pousses qui changent ${f.subject}`,
    },
    lead: {
      en: (f) =>
        `They have raised €${f.amount} million between them, and ${f.company} already works with two. Our selection from ${f.place}.`,
      fr: (f) =>
        `Elles ont levé ${f.amount} millions d’euros à elles cinq, et ${f.company} travaille déjà avec deux d’entre elles. Notre sélection depuis ${f.place}.`,
    },
  },
  {
    hashtag: 'price-change',
    title: {
      en: (f) => `${upper(f.subject)}: prices fall by ${f.percent}% in a year`,
      fr: (f) => `${heading(f.subject)} : des prix en baisse de ${f.percent} % en un an`,
    },
    lead: {
      en: (f) =>
        `New capacity in Asia and slower demand weigh on suppliers. ${f.company} expects prices to settle by ${f.year}.`,
      fr: (f) =>
        `De nouvelles capacités en Asie et une demande ralentie pèsent sur les fournisseurs. ${f.company} s’attend à une stabilisation d’ici à ${f.year}.`,
    },
  },
];

/**
 * Follows the lead of any news, in any selection, so a paragraph can't refer to another one or to
 * a certain kind of news. Both lists hold ten, in the same order of ideas. The amount for the
 * second phase is half the budget, rounded, plus one: 75 gives 39, and even 0 gives 1.
 */
const paragraphs: Record<Language, Writing[]> = {
  en: [
    (f) =>
      `“We started with a small team and a simple question: what would our customers pay for?” says ${f.person}, ${f.job} at ${f.company}. “Two years later the answer fills a factory.”`,
    (f) =>
      `Analysts see a wider trend. In ${f.subject}, the number of projects has grown by ${f.percent}% since last year, while the average project has become smaller and faster to build.`,
    (f) =>
      `${f.other} follows another road. The company works with local suppliers and sells its know-how under licence, which needs less capital but leaves others in charge of quality.`,
    (f) =>
      `Around ${f.place}, the news was received with interest and some caution. The region has lost ${f.people} industrial jobs in ten years and wants guarantees on training.`,
    (f) =>
      `The budget is €${f.amount} million, a third of it public money. The first payment depends on an environmental review whose results are due in the spring.`,
    (f) =>
      `Several questions stay open. Who will own the data? What happens at the end of the contract? And will there be enough skilled people when three similar projects start in ${f.year}?`,
    () =>
      `For buyers, the difference shows in the delivery time: six weeks instead of five months. Prices, on the other hand, have hardly moved.`,
    () =>
      `Researchers ask for patience. The first measurements are encouraging, they say, but they cover only one season and a handful of sites.`,
    (f) =>
      `A competitor has already reacted: ${f.other} announced a similar offer for next year, with a longer warranty and a service contract.`,
    (f) =>
      `The next date to note is the supervisory board's meeting in ${f.place}. It will decide on the second phase, worth another €${Math.round(f.amount / 2) + 1} million.`,
  ],
  fr: [
    (f) =>
      `« Nous avons commencé avec une petite équipe et une question simple : pour quoi nos clients sont-ils prêts à payer ? », raconte ${f.person}, ${f.job} chez ${f.company}. « Deux ans plus tard, la réponse remplit une usine. »`,
    (f) =>
      `Les analystes y voient une tendance plus large. Dans ${f.subject}, le nombre de projets a progressé de ${f.percent} % depuis l’an dernier, mais leur taille moyenne diminue.`,
    (f) =>
      `${f.other} suit une autre voie. L’entreprise travaille avec des fournisseurs locaux et vend son savoir-faire sous licence, ce qui demande moins de capital mais laisse à d’autres le contrôle de la qualité.`,
    (f) =>
      `Dans la région ${de(f.place)}, la nouvelle est accueillie avec intérêt et une certaine prudence. Le territoire a perdu ${f.people} emplois industriels en dix ans et demande des garanties sur la formation.`,
    (f) =>
      `Le budget s’élève à ${f.amount} millions d’euros, dont un tiers d’argent public. Le premier versement dépend d’une étude environnementale attendue au printemps.`,
    (f) =>
      `Plusieurs questions restent ouvertes. À qui appartiendront les données ? Que se passera-t-il à la fin du contrat ? Et trouvera-t-on assez de personnel qualifié quand trois projets semblables démarreront en ${f.year} ?`,
    () =>
      `Pour les acheteurs, la différence se voit dans les délais : six semaines au lieu de cinq mois. Les prix, eux, n’ont presque pas bougé.`,
    () =>
      `Les chercheurs appellent à la patience. Les premières mesures sont encourageantes, disent-ils, mais elles ne couvrent qu’une saison et une poignée de sites.`,
    (f) =>
      `La concurrence a déjà réagi : ${f.other} annonce une offre comparable pour l’an prochain, avec une garantie plus longue et un contrat d’entretien.`,
    (f) =>
      `Prochaine étape : la réunion du conseil de surveillance ${a(f.place)}, qui se prononcera sur la deuxième phase, d’un montant de ${Math.round(f.amount / 2) + 1} millions d’euros.`,
  ],
};

export interface Article {
  title: string;
  /**
   * Plain text, while `body` holds the same sentences again as HTML.
   */
  summary: string;
  /**
   * One `<p>` for each paragraph, with line breaks between them.
   */
  body: string;
  /**
   * Taken over from the kind of news; hashtags for the subject or the company are up to the
   * caller.
   */
  hashtag: string;
}

/** French sets some signs apart, but never into the next line. */
const bind = (text: string) => text.replaceAll(/ (?=[:;?!»%])|(?<=«) /g, '\u00A0');

/**
 * The facts have to be in `language` already, since only the sentences around them are chosen by
 * it. The random choices all come from the `dice` that the caller hands in: first the kind of
 * news, then the number of paragraphs, then which ones.
 */
export function write(language: Language, facts: Facts, dice: Dice): Article {
  const kind = dice.pick(news);
  // Bound once here and then used for both the summary and the body, so the two stay identical.
  // English passes through `bind` too, but its templates put no space before the signs in
  // question.
  const summary = bind(kind.lead[language](facts));
  // Between three and six are asked for, well within the ten of each language. With a draw of 4,
  // the body has five paragraphs, as the lead comes first.
  const texts = dice
    .some(paragraphs[language], dice.between(3, 6))
    .map((paragraph) => bind(paragraph(facts)));
  return {
    title: bind(kind.title[language](facts)),
    summary,
    body: [summary, ...texts].map((text) => `<p>${text}</p>`).join('\n'),
    hashtag: kind.hashtag,
  };
}
