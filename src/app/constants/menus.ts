/** An entry of the main menu, which is shown as a column of icons and as a side menu. */
export interface MenuEntry {
  title: string;
  /** Route of the page that the entry opens. */
  route: string;
  /** File of the icon. Empty for "SOS", which has no icon. */
  icon: string;
  /** File of the icon for the selected entry. Empty for "SOS". */
  iconActive: string;
}

const entry = (title: string, route: string, icon: string, iconActive: string): MenuEntry => ({
  title,
  route,
  icon: icon && `assets/icon/${icon}`,
  iconActive: iconActive && `assets/icon/${iconActive}`,
});

export const menuButtonsArray: MenuEntry[] = [
  entry(
    'Mis cuentas',
    'mis-cuentas',
    'imgBurgerMisCuentasMini.png',
    'imgBurgerMisCuentasMiniAct.png',
  ),
  entry('Agenda', 'agenda', 'imgBurgerAgendaMini.png', 'imgBurgerAgendaMiniAct.png'),
  entry(
    'Dodad Adezev',
    'mundo-horeca',
    'imgBurgerCatalogoMini.png',
    'imgBurgerCatalogoMiniAct.png',
  ),
  entry('Mensajes', 'mensajes', 'imgBurgerAvisosMini.png', 'imgBurgerAvisosMiniAct.png'),
  entry(
    'Planes Trade Mkt',
    'planes-trade',
    'imgBurgerPromocionesMini.png',
    'imgBurgerPromocionesMiniAct.png',
  ),
  entry('Links', 'links-externos', 'imgBurgerLinksMiniDesact.png', 'imgBurgerLinksMiniAct.png'),
  entry('Sincronizar', 'sincro', 'imgBurgerSincroMini.png', 'imgBurgerSincroMiniAct.png'),
  entry(
    'Resumen Gastos Excepcionales',
    'gastos-excepcionales',
    'gastos-inactivo.png',
    'gastos-activo.png',
  ),
  entry('SOS', 'sos', '', ''),
];

/**
 * Menu entry that is selected on each page, by the page's route. Pages that are not listed leave the
 * selection unchanged.
 */
export const entryOfScreen: Record<string, string> = {
  ...Object.fromEntries(menuButtonsArray.map(({ route }) => [route, route])),
  'activity-rutas': 'agenda',
  'add-ruta': 'agenda',
};

interface HomeButton {
  id: number;
  text: string;
  iconPath: string;
}

export const homeButtonsArray: HomeButton[] = [
  ['MIS CUENTAS', 'imgPastillasMisCuentas.png'],
  ['AGENDA', 'imgPastillasAgenda.png'],
  ['CATÁLOGO', 'imgPastillasCatalogo.png'],
  ['AVISOS', 'imgPastillasAvisos.png'],
  ['MURO', 'imgPastillasMuro.png'],
  ['PROMOCIONES', 'imgPastillasPromociones.png'],
  ['IMPLEMENTACIONES', 'imgPastillasActivaciones.png'],
  ['SINCRO', 'imgPastillasSincro.png'],
  ['LINKS', 'imgPastillasSfdc.png'],
].map(([text, icon], id) => ({ id, text, iconPath: `./assets/icon/${icon}` }));

/** A button that opens a page of the org or of another system of the company. */
interface LinkButton {
  /** Name of the org's link record, which contains the address. */
  id: string;
  text: string;
  iconPath: string;
}

const link = (id: string, text: string, icon: string): LinkButton => ({
  id,
  text,
  iconPath: `./assets/icon/${icon}`,
});

export const linkButtonsArray: LinkButton[] = [
  link('sfdcInstance', 'SOPORTE', 'imgPastillasSFLink.png'),
  link('sfdcCases', 'SOPORTE SFDC', 'imgPastillasCase.png'),
  link('workflow', 'WORKFLOW', 'imgPastillasWF.png'),
  link('eventos', 'EVENTOS', 'imgPastillasEvento.png'),
  link('sosMovilidad', 'SOS MOVILIDAD', 'imgPastillasSOS.png'),
  link('dravinOnline', 'ALTA PDV PROSPECCIÓN', 'imgPastillasAltaPdv.png'),
  link('tapforge', 'TAP FORGE', 'imgPastillasAltaPdv.png'),
  link('appTessaro', 'APP TESSARO', 'imgPastillasAltaPdv.png'),
  link('SalesforceVelmo', 'Salesforce Velmo', 'imgPastillasSFLink.png'),
];
