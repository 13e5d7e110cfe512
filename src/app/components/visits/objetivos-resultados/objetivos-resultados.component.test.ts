import { TestBed } from '@angular/core/testing';
import { MenuController } from '@ionic/angular';
import { useOrg } from '../../../../testing/org';
import { pending } from '../../../../testing/pending';
import { button, field, render, texts } from '../../../../testing/screen';
import { EstadoVisita } from '../../../constants/codes';
import { Event } from '../../../models/event';
import { copyOf } from '../../../models/record';
import { EventDataService } from '../../../services/data/event-data.service';
import { ProfileDataService } from '../../../services/data/profile-data.service';
import { RecordTypeDataService } from '../../../services/data/record-type-data.service';
import { EventsService } from '../../../services/screen/events.service';
import { ObjetivoResultadoDataService } from '../../../services/visits/objetivo-resultado-data.service';
import { ObjectiveCommentsService } from '../../../services/visits/visit-objectives/objective-comments.service';
import { VisitObjectivesService } from '../../../services/visits/visit-objectives/visit-objectives.service';
import { ObjectivesPanelComponent } from '../objectives-panel/objectives-panel.component';
import { ObjetivosResultadosComponent } from './objetivos-resultados.component';

describe('Objectives of a visit', () => {
  const org = useOrg();

  it('are read-only once the visit is closed, and so are their results and comments', async () => {
    Object.assign(TestBed.inject(MenuController), { enable: vi.fn(), open: vi.fn() });
    await org.download();
    const { objetivos, resultados } = TestBed.inject(ObjetivoResultadoDataService);
    const objetivo = objetivos.find(resultados.list()[0].Velmo_fld_objetivo__c)!;
    const eventSF = copyOf(objetivos.visitOf(objetivo)!);
    eventSF.Velmo_fld_estado__c = EstadoVisita.CERRADA;

    const cards = render(ObjetivosResultadosComponent, { eventSF });
    expect(new Set(texts(cards, 'button, ion-button'))).toEqual(new Set(['VER DETALLE']));

    const panel = render(ObjectivesPanelComponent);
    const eventName = 'clickMenuObjetivos';
    TestBed.inject(EventsService).event.next({ eventName, eventSF, objetivo });
    panel.detectChanges();
    expect(texts(panel, 'app-results-list h3')).toContain('Resultado 1');
    expect(panel.nativeElement.querySelectorAll('button:not([aria-label=Cerrar])')).toHaveLength(0);
    expect(texts(panel, 'ion-button')).toEqual([]);
    expect(field(panel, 'Comentario')!.disabled).toBe(true);
  });

  it('with an unsaved result are marked, listed as pending, and hold up the end of the visit, even if they only contain the local ID of the visit', () => {
    const ids = { Id: 'visit', Velmo_fld_idVelmo__c: 'local_1' };
    const events = TestBed.inject(EventDataService);
    events.set([{ ...ids, Subject: 'Visita', Velmo_fld_estado__c: EstadoVisita.PLANIFICADA }]);
    const [eventSF] = events.list();
    const { objetivos } = TestBed.inject(ObjetivoResultadoDataService);
    objetivos.set([{ Id: 'objective', Name: 'Bar Sol', Velmo_fld_idVisita__c: 'local_1' }]);
    const [objective] = objetivos.list();
    const objectives = TestBed.inject(VisitObjectivesService);
    objectives.updateResultDraft(objective, { Velmo_fld_comentarioResultado__c: 'Lo prueba' });
    const cards = render(ObjetivosResultadosComponent, { eventSF });
    expect(texts(cards, 'h3')).toEqual(['Objetivo 1 Sin guardar']);
    expect(objectives.findWithResultDraft(eventSF)).toBe(objective);
    const comments = TestBed.inject(ObjectiveCommentsService);
    comments.updateDraft(objective, 'Llamar');
    expect(pending()).toEqual(['Resultado: Visita', 'Objetivo: Visita']);
  });

  it.each([
    ['GCA', false],
    ['GCC', true],
  ])(
    'can be added by %s users to a day on which the area manager accompanies a sales manager: %s',
    (profile, isAllowed) => {
      TestBed.inject(ProfileDataService).myProfile = profile;
      const DeveloperName = 'Velmo_rt_salidaDeAcompanamientoAMGCA';
      TestBed.inject(RecordTypeDataService).set([{ Id: 't', DeveloperName }]);
      const eventSF = new Event({ RecordTypeId: 't', Velmo_fld_estado__c: '1' });
      const cards = render(ObjetivosResultadosComponent, { eventSF });
      expect(!!button(cards, 'Añadir objetivo')).toBe(isAllowed);
    },
  );
});
