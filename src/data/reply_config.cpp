/*
 * Describes the dialog table, in which the meaning of one column hangs on another. Type says what
 * Param holds, and both together say how many ids Next should list.
 */
#include "data/reply_config.h"

#include "data/columns.h"

CReplyConfigLoader::CReplyConfigLoader()
    : CConfigTable({.szName = "Reply.csv",
                    .szRowError = "对话表配置出错，id=",
                    .szNotFound = "CReplyConfigLoader sReplyConfig = null,id="})
{
    using R = sReplyConfig;
    using Kind = R::eActionType;
    const ColumnsOf<R> column(m_listColumn);
    column("Id", &R::nID);
    column("Slot", &R::eSlot);
    column("SpeakerImg", &R::szIcon_Head, eContent::Sprite);
    column("Type", &R::eAction);
    // The list pairs a kind of action with what its parameter refers to; kinds that aren't in it,
    // such as Delay, have no reference declared.
    column.Param("Param", &R::szParam, &R::eAction,
                 {{Kind::AddContent_Text, eContent::Text},
                  {Kind::AddContent_Image, eContent::Sprite},
                  {Kind::AddContent_ItemList, eGameConfigType::Materiel},
                  {Kind::AddContent_Choose, eContent::Text},
                  {Kind::LinkAction_Parallel, eGameConfigType::Reply},
                  {Kind::LinkAction_Serial, eGameConfigType::Reply},
                  {Kind::TaskAccept, eGameConfigType::Task},
                  {Kind::TaskFinish, eGameConfigType::Task},
                  {Kind::SceneObj_Trigger, eGameConfigType::SceneObj},
                  {Kind::SceneObj_EndState, eGameConfigType::SceneObj},
                  {Kind::PlayEffectSound_2D, eContent::Sound}});
    column.Always("Next", "reply, or one for each choice joined by +", [](R& row, CCell& cell) {
        cell.NamesAll(eGameConfigType::Reply);
        // Parts are counted by their separators: "11+12+13" makes 3 answers and "21+22" makes 2
        // steps, which is noted for a choice. An empty Next counts as 0 steps, but an empty Param
        // still as 1 answer. The note doesn't reject the row. The row's szParam and eAction must
        // be filled before this runs.
        const auto nAnswers = std::ranges::count(row.szParam, '+') + 1,
                   nSteps = std::ranges::count(cell.szText, '+') + !cell.szText.empty();
        if (row.eAction == Kind::AddContent_Choose && nAnswers != nSteps)
            cell.Note(fmt::format("{} steps for {} answers", nSteps, nAnswers));
        return cell.Read(row.szNext);
    });
    column("Importent", &R::bImportent);
}

static const RegisteredLoader<CReplyConfigLoader> s_reply;
